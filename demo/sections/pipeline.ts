import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 150,
  section: {
    id: 'oportunidades',
    titulo: 'Oportunidades',
    icono: 'clientes',
    resumen: 'Cada oportunidad de venta con su próximo paso, el forecast y quién vende qué.',
    widgets: [widgetDraft(12, 'crm_pipeline', 'Oportunidades')],
  },
  template: { id: 'brivok.oportunidades', categoria: 'Ventas' },
} satisfies SectionFile
