import { INVOICES, putInTab, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 200,
  section: {
    id: 'cobranzas',
    titulo: 'Cobranzas',
    icono: 'cobros',
    resumen: 'Quién nos debe, desde cuándo y cuánto.',
    widgets: [
      ...putInTab('Resumen', [
        widgetDraft(4, 'kpi', 'Facturado en pesos', INVOICES),
        widgetDraft(4, 'kpi', 'Facturado en dólares', { ...INVOICES, moneda: 'USD' }),
        widgetDraft(4, 'kpi', 'Comprobantes en pesos', { ...INVOICES, metrica: 'cantidad' }),
        widgetDraft(8, 'antiguedad', 'Lo que nos deben', INVOICES),
        widgetDraft(4, 'hallazgos', 'Para mirar hoy', { origen: 'facturacion' }),
        widgetDraft(12, 'antiguedad', 'Lo que nos deben en dólares', { ...INVOICES, moneda: 'USD' }),
        widgetDraft(12, 'columnas', 'Facturación por mes', {
          ...INVOICES,
          periodo: 'anio_actual',
          comparar: 'anio_anterior',
        }),
        widgetDraft(12, 'tabla', 'Facturas emitidas', { ...INVOICES, periodo: '90d' }),
      ]),
      ...putInTab('Cuentas corrientes', [widgetDraft(12, 'cuentas_corrientes', 'Clientes y proveedores')]),
    ],
  },
  template: { id: 'brivok.cobranzas', categoria: 'Finanzas' },
} satisfies SectionFile
