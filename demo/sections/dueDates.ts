import { BILLS, INVOICED, tab, widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  place: 250,
  section: {
    id: 'vencimientos',
    titulo: 'Vencimientos',
    icono: 'calendario',
    resumen: 'Los pagos y los cobros que vienen.',
    filtros: ['periodo', 'comercio'],
    widgets: [
      ...tab('Facturas recibidas', [widget(12, 'facturas', 'Facturas recibidas')]),
      ...tab('A pagar', [
        widget(12, 'antiguedad', 'Pagos por vencimiento', BILLS),
        widget(12, 'tabla', 'Facturas de proveedores', { ...BILLS, periodo: '90d' }),
      ]),
      ...tab('A cobrar', [
        widget(12, 'antiguedad', 'Cobros por vencimiento', INVOICED),
        widget(12, 'tabla', 'Facturas a clientes', { ...INVOICED, periodo: '90d' }),
      ]),
    ],
  },
  template: { id: 'brivok.vencimientos', categoria: 'Finanzas' },
} satisfies SectionFile
