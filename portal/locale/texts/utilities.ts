import { defineTexts } from '../translate.ts'

/** The page of electricity, gas, water and telephone bills. */
export const utilitiesTexts = defineTexts({
  keys: {
    'sp.titulo': ['Servicios públicos', 'Utilities', 'Serviços públicos'],
    'sp.buscar': ['Buscar por cliente o comprobante…', 'Search by account or number…', 'Buscar por cliente ou comprovante…'],
    'sp.todas': ['Todas', 'All', 'Todas'],
    'sp.facturas': ['facturas', 'bills', 'notas fiscais'],
    'sp.total_pagar': ['Total a pagar', 'Total due', 'Total a pagar'],
    'sp.vencido': ['Vencido', 'Overdue', 'Vencido'],
    'sp.por_vencer': ['Por vencer', 'Due soon', 'A vencer'],
    'sp.vigente': ['Vigente', 'Current', 'Em vigor'],
    'sp.vencida': ['Vencida', 'Overdue', 'Vencida'],
    'sp.sin_dato': ['Sin dato', 'No data', 'Sem dado'],
    'sp.empresa': ['Empresa', 'Provider', 'Empresa'],
    'sp.comprobante': ['Comprobante', 'Number', 'Comprovante'],
    'sp.cliente': ['Cliente', 'Account', 'Cliente'],
    'sp.emision': ['Emisión', 'Issued', 'Emissão'],
    'sp.vencimiento': ['Vencimiento', 'Due date', 'Vencimento'],
    'sp.total': ['Total', 'Total', 'Total'],
    'sp.sin_facturas': [
      'Todavía no hay facturas. Mandalas por el chat o conectá el portal de cada empresa.',
      "No bills yet. Send them in the chat or connect each provider's portal.",
      'Ainda não há notas fiscais. Envie pelo chat ou conecte o portal.',
    ],
    'sp.mostrar_n': ['Mostrando', 'Showing', 'Mostrando'],
    'sp.de': ['de', 'of', 'de'],
  },
  own: {
    'utilities.tagline': [
      'Facturas de servicios, vencimientos y estados en un solo lugar.',
      'Utility invoices, due dates and status in one place.',
      'Notas de serviços, vencimentos e situação em um só lugar.',
    ],
    'utilities.bill': ['factura', 'bill', 'nota fiscal'],
    'utilities.provider': ['proveedor', 'provider', 'fornecedor'],
    'utilities.providers': ['proveedores', 'providers', 'fornecedores'],
    'utilities.all_providers': ['Todos los proveedores', 'All providers', 'Todos os fornecedores'],
    'utilities.refresh': ['Actualizar servicios', 'Refresh utilities', 'Atualizar serviços'],
    'utilities.clear_all': ['Limpiar todo', 'Clear all', 'Limpar tudo'],
    'utilities.loading': ['Cargando facturas…', 'Loading invoices…', 'Carregando faturas…'],
    'utilities.see_all': ['Ver todas las facturas', 'View all invoices', 'Ver todas as faturas'],
    'utilities.ranking': ['Por proveedor', 'By provider', 'Por fornecedor'],
    'utilities.no_amount': ['Sin importe', 'Sin importe', 'Sin importe'],
    'utilities.detail': ['Detalle de la factura', 'Invoice details', 'Detalhe da fatura'],
    'utilities.see_provider': ['Ver todas de este proveedor', 'View all from this provider', 'Ver todas deste fornecedor'],
  },
})
