import { BILLS, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  section: {
    id: 'gastos',
    titulo: 'Gastos fijos',
    icono: 'proveedores',
    resumen: 'Luz, gas, alquiler y abonos: cuánto se llevan cada mes.',
    widgets: [
      widgetDraft(12, 'columnas', 'Gastos por mes', { ...BILLS, periodo: 'anio_actual' }),
      widgetDraft(12, 'dona', 'Gastos por proveedor', { ...BILLS, periodo: 'anio_actual', agrupar: 'plataforma' }),
      widgetDraft(12, 'tabla', 'Últimas facturas', { ...BILLS, periodo: '90d' }),
    ],
  },
  template: { id: 'comunidad.gastos', categoria: 'Operaciones', origen: 'comunidad' },
} satisfies SectionFile
