import { putInTab, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

const sourceOf = (objeto: string) => ({ origen: 'objeto', objeto })

export default {
  index: 700,
  section: {
    id: 'tablas-propias',
    titulo: 'Tablas propias',
    icono: 'carpeta',
    resumen: 'Los viajes de reparto, las camionetas y los negocios en dólares.',
    widgets: [
      ...putInTab('Viajes', [
        widgetDraft(12, 'objeto', 'Viajes', sourceOf('viajes')),
        widgetDraft(12, 'formulario', 'Cargar un viaje', sourceOf('viajes')),
      ]),
      ...putInTab('Camionetas', [widgetDraft(12, 'objeto', 'Camionetas', sourceOf('camionetas'))]),
      ...putInTab('Negocios en dólares', [
        widgetDraft(12, 'kanban', 'Por etapa', { ...sourceOf('oportunidades'), por: 'etapa', monto: 'monto' }),
        widgetDraft(12, 'objeto', 'Todos los negocios', sourceOf('oportunidades')),
      ]),
    ],
  },
} satisfies SectionFile
