import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 800,
  section: {
    id: 'finanzas-personales',
    titulo: 'Finanzas personales',
    icono: 'personas',
    resumen: 'Gastos, cuotas, fijos y lo que te queda.',
    widgets: [widgetDraft(12, 'finanzas_personales', 'Finanzas personales')],
  },
  template: { id: 'brivok.finanzas-personales', categoria: 'Finanzas' },
} satisfies SectionFile
