import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'facturas-recibidas',
    titulo: 'Facturas recibidas',
    icono: 'calendario',
    resumen: 'Qué hay que pagar esta semana, qué está vencido y qué ya se pagó.',
    widgets: [widgetDraft(12, 'facturas', 'Facturas recibidas')],
  },
  template: { id: 'brivok.facturas-recibidas', categoria: 'Finanzas' },
} satisfies SectionFile
