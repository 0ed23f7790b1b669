import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'acreditaciones',
    titulo: 'Acreditaciones de tarjetas',
    icono: 'tarjeta',
    resumen: 'Qué cobros llegaron al banco, cuáles están atrasados y cuáles vienen.',
    widgets: [widgetDraft(12, 'cobros', 'Acreditaciones de tarjetas')],
  },
  template: { id: 'brivok.acreditaciones', categoria: 'Ventas' },
} satisfies SectionFile
