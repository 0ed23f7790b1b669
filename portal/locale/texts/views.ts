import { defineTexts } from '../translate.ts'

/** Texts of lists, tables, tabs, details and downloads. The texts of the first signed-in screen are in `kit.ts`. */
export const viewTexts = defineTexts({
  keys: {
    'dt.sort': ['Ordenar por esta columna', 'Sort by this column', 'Ordenar por esta coluna'],
    'tabs.more': ['Más', 'More', 'Mais'],
    'tabs.more_views': ['Más vistas', 'More views', 'Mais visualizações'],
  },
  own: {
    'kit.search': ['Buscar…', 'Search…', 'Buscar…'],
    'kit.no_matches': ['Sin coincidencias', 'No matches', 'Sem resultados'],
    'kit.showing': ['Mostrando {n} de {total}', 'Showing {n} of {total}', 'Exibindo {n} de {total}'],
    'pager.previous': ['Anterior', 'Previous', 'Anterior'],
    'pager.next': ['Siguiente', 'Next', 'Próxima'],
    'kit.loading_more': ['Cargando más…', 'Loading more…', 'Carregando mais…'],
    'kit.load_more': ['Cargar más', 'Load more', 'Carregar mais'],
    'kit.all_loaded': ['Todo cargado', 'All loaded', 'Tudo carregado'],
    'kit.close_detail': ['Cerrar detalle', 'Close details', 'Fechar detalhe'],
    'kit.copy_field': ['Copiar {name}', 'Copy {name}', 'Copiar {name}'],
    'kit.loading_card': ['Cargando tarjeta…', 'Loading card…', 'Carregando cartão…'],
    'kit.download_failed': ['No pudimos descargar el archivo.', 'We could not download the file.', 'Não conseguimos baixar o arquivo.'],
  },
})
