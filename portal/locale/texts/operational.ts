import { defineTexts } from '../translate.ts'

export const operationalTexts = defineTexts({
  own: {
    'op.refresh': ['Actualizar', 'Refresh', 'Atualizar'],
    'op.dismiss_error': ['Cerrar error', 'Dismiss error', 'Fechar erro'],
    'op.figures_failed': ['No pudimos cargar el resumen.', 'We could not load the summary.', 'Não conseguimos carregar o resumo.'],
  },
})
