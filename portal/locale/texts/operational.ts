import { defineTexts } from '../translate.ts'

export const operationalTexts = defineTexts({
  own: {
    'op.refresh': ['Actualizar', 'Refresh', 'Atualizar'],
    'op.dismiss_error': ['Cerrar error', 'Dismiss error', 'Fechar erro'],
    'op.figures_failed': ['No pudimos actualizar el resumen.', 'We could not refresh the summary.', 'Não conseguimos atualizar o resumo.'],
  },
})
