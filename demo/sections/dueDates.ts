import { BILLS, INVOICES, putInTab, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 250,
  section: {
    id: 'vencimientos',
    titulo: 'Vencimientos',
    icono: 'calendario',
    resumen: 'Los pagos y los cobros que vienen.',
    filtros: ['periodo', 'comercio'],
    widgets: [
      ...putInTab('Servicios y gastos', [widgetDraft(12, 'facturas', 'Facturas recibidas')]),
      ...putInTab('A pagar', [
        widgetDraft(6, 'antiguedad', 'Compras a proveedores por vencimiento', { origen: 'compras', metrica: 'bruto' }),
        widgetDraft(6, 'antiguedad', 'Servicios y gastos por vencimiento', BILLS),
        widgetDraft(12, 'tabla', 'Facturas de servicios y gastos', { ...BILLS, periodo: '90d' }),
      ]),
      ...putInTab('A cobrar', [
        widgetDraft(12, 'antiguedad', 'Cobros por vencimiento', INVOICES),
        widgetDraft(12, 'tabla', 'Facturas a clientes', { ...INVOICES, periodo: '90d' }),
      ]),
    ],
  },
  template: { id: 'brivok.vencimientos', categoria: 'Finanzas' },
} satisfies SectionFile
