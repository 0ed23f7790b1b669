import { widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  place: 345,
  section: {
    id: 'conciliacion-ventas',
    titulo: 'Conciliación de ventas',
    icono: 'cobros',
    resumen: 'Cada factura contra sus cobros.',
    widgets: [widget(12, 'conciliacion_ventas', 'Cobros contra facturas')],
  },
} satisfies SectionFile
