import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 340,
  section: {
    id: 'cheques',
    titulo: 'Cheques',
    icono: 'tarjeta',
    resumen: 'Qué vence esta semana, qué rebotó y en qué estado está cada cheque.',
    widgets: [widgetDraft(12, 'cheques', 'Cartera de cheques')],
  },
  template: { id: 'brivok.cheques', categoria: 'Finanzas' },
} satisfies SectionFile
