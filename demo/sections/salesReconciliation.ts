import { widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 420,
  section: {
    id: 'conciliacion-ventas',
    titulo: 'Conciliación de ventas',
    icono: 'alertas',
    resumen: 'Cada factura contra sus cobros.',
    widgets: [widgetDraft(12, 'conciliacion_ventas', 'Cobros contra facturas')],
  },
} satisfies SectionFile
