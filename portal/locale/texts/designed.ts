import { defineTexts } from '../translate.ts'

export const designedTexts = defineTexts({
  own: {
    'designed.name': ['Gráfico: {title}', 'Chart: {title}', 'Gráfico: {title}'],
    'designed.empty': ['No hay datos para este período.', 'No data for this period.', 'Não há dados para este período.'],
    'designed.preparing': ['Preparando gráfico…', 'Preparing chart…', 'Preparando gráfico…'],
    'designed.thousand_millions': ['mil M', 'B', 'bi'],
    'designed.failed': [
      'No pudimos representar este gráfico. Podés consultar sus datos.',
      'Unable to render this chart. You can still view its data.',
      'Não foi possível exibir este gráfico. Você pode consultar os dados.',
    ],
  },
})
