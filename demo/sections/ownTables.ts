import { inTab, widgetDraft } from '../board/drafts.ts'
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
      ...inTab('Viajes', [
        widgetDraft(12, 'objeto', 'Viajes', sourceOf('viajes')),
        widgetDraft(12, 'formulario', 'Cargar un viaje', sourceOf('viajes')),
      ]),
      ...inTab('Camionetas', [widgetDraft(12, 'objeto', 'Camionetas', sourceOf('camionetas'))]),
      ...inTab('Negocios en dólares', [
        widgetDraft(12, 'kanban', 'Por etapa', { ...sourceOf('oportunidades'), por: 'etapa', monto: 'monto' }),
        widgetDraft(12, 'objeto', 'Todos los negocios', sourceOf('oportunidades')),
      ]),
    ],
  },
} satisfies SectionFile
