import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'ventas-tarjeta',
    titulo: 'Ventas con tarjeta',
    icono: 'tarjeta',
    resumen: 'Cuánto se vendió con tarjeta, en cuántas cuotas y en qué estado está cada operación.',
    widgets: [widgetDraft(12, 'ventas', 'Ventas con tarjeta')],
  },
  template: { id: 'brivok.ventas-tarjeta', categoria: 'Ventas' },
} satisfies SectionFile
