import { INVOICED, tab, widgetDraft } from '../board/drafts.ts'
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
        widgetDraft(4, 'kpi', 'Facturado en pesos', INVOICED),
        widgetDraft(4, 'kpi', 'Facturado en dólares', { ...INVOICED, moneda: 'USD' }),
        widgetDraft(4, 'kpi', 'Comprobantes en pesos', { ...INVOICED, metrica: 'cantidad' }),
        widgetDraft(8, 'antiguedad', 'Lo que nos deben', INVOICED),
        widgetDraft(4, 'hallazgos', 'Para mirar hoy', { origen: 'facturacion' }),
        widgetDraft(12, 'antiguedad', 'Lo que nos deben en dólares', { ...INVOICED, moneda: 'USD' }),
        widgetDraft(12, 'columnas', 'Facturación por mes', {
          ...INVOICED,
          periodo: 'anio_actual',
          comparar: 'anio_anterior',
        }),
        widgetDraft(12, 'tabla', 'Facturas emitidas', { ...INVOICED, periodo: '90d' }),
      ]),
      ...tab('Cuentas corrientes', [widgetDraft(12, 'cuentas_corrientes', 'Clientes y proveedores')]),
    ],
  },
  template: { id: 'brivok.cobranzas', categoria: 'Finanzas' },
} satisfies SectionFile
