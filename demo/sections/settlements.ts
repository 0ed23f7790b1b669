import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'liquidaciones',
    titulo: 'Liquidaciones de tarjetas',
    icono: 'tarjeta',
    resumen: 'Lo que pagó cada procesadora, lo que descontó y si llegó al banco.',
    widgets: [widgetDraft(12, 'liquidaciones', 'Liquidaciones de tarjetas')],
  },
  template: { id: 'brivok.liquidaciones', categoria: 'Ventas' },
} satisfies SectionFile
