import { INVOICED, tab, widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 200,
  section: {
    id: 'cobranzas',
    titulo: 'Cobranzas',
    icono: 'cobros',
    resumen: 'Quién nos debe, desde cuándo y cuánto.',
    widgets: [
      ...tab('Resumen', [
        widget(4, 'kpi', 'Facturado en pesos', INVOICED),
        widget(4, 'kpi', 'Facturado en dólares', { ...INVOICED, moneda: 'USD' }),
        widget(4, 'kpi', 'Comprobantes en pesos', { ...INVOICED, metrica: 'cantidad' }),
        widget(8, 'antiguedad', 'Lo que nos deben', INVOICED),
        widget(4, 'hallazgos', 'Para mirar hoy', { origen: 'facturacion' }),
        widget(12, 'antiguedad', 'Lo que nos deben en dólares', { ...INVOICED, moneda: 'USD' }),
        widget(12, 'columnas', 'Facturación por mes', {
          ...INVOICED,
          periodo: 'anio_actual',
          comparar: 'anio_anterior',
        }),
        widget(12, 'tabla', 'Facturas emitidas', { ...INVOICED, periodo: '90d' }),
      ]),
      ...tab('Cuentas corrientes', [widget(12, 'cuentas_corrientes', 'Clientes y proveedores')]),
    ],
  },
  template: { id: 'brivok.cobranzas', categoria: 'Finanzas' },
} satisfies SectionFile
