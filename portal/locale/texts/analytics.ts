import { defineTexts } from '../translate.ts'

/** The words that several analytic workspaces use. */
export const analyticsTexts = defineTexts({
  own: {
    'an.preview': ['La vista previa no incluye estos datos.', 'The preview does not include this data.', 'A prévia não inclui estes dados.'],
    'an.previous': ['Período anterior: {value}', 'Previous period: {value}', 'Período anterior: {value}'],
    'an.view': ['Vista', 'View', 'Visão'],
    'an.currency': ['Moneda', 'Currency', 'Moeda'],
    'an.detail': ['Detalle', 'Detail', 'Detalhe'],
    'an.detail_of': ['Ver detalle de {name}', 'Show detail for {name}', 'Ver detalhe de {name}'],
    'an.download_csv': ['Descargar CSV', 'Download CSV', 'Baixar CSV'],
    'an.filter': ['Filtrar', 'Filter', 'Filtrar'],
    'an.remove_filter': ['Quitar este filtro', 'Remove this filter', 'Remover este filtro'],
    'an.no_results': ['Sin resultados para este filtro.', 'No results match this filter.', 'Sem resultados para este filtro.'],
    'an.no_months': ['Sin historial mensual para este filtro.', 'No monthly history for this filter.', 'Sem histórico mensal para este filtro.'],
    'an.total_shown': ['Total mostrado ({n})', 'Displayed total ({n})', 'Total exibido ({n})'],
    'an.date': ['Fecha', 'Date', 'Data'],
    'an.month': ['Mes', 'Month', 'Mês'],
    'an.store': ['Sucursal', 'Store', 'Loja'],
    'an.no_store': ['Sin sucursal', 'No store', 'Sem loja'],
    'an.card': ['Tarjeta', 'Card', 'Cartão'],
    'an.platform': ['Entidad', 'Platform', 'Entidad'],
    'an.store_and_card': ['Sucursal y tarjeta', 'Store & card', 'Loja e cartão'],
    'an.head_sucursal': ['Sucursal / Comercio', 'Store / Merchant', 'Loja / Estabelecimento'],
    'an.head_tarjeta': ['Tarjeta o medio', 'Card or method', 'Cartão ou meio'],
    'an.by_store': ['Por sucursal', 'By store', 'Por loja'],
    'an.by_card': ['Por tarjeta', 'By card', 'Por cartão'],
    'an.by_platform': ['Por entidad', 'By platform', 'Por entidad'],
    'an.trend': ['Evolución', 'Trend', 'Evolução'],
    'an.card_filter': ['Filtrar por tarjeta', 'Filter by card', 'Filtrar por cartão'],
    'an.all_cards': ['Todas las tarjetas', 'All cards', 'Todos os cartões'],
  },
})
