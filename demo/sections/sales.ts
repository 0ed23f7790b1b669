import { CARD_SALES, DEDUCTIONS, putInGroup, putInPanel, putInTab, SETTLEMENTS, widgetDraft } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 100,
  section: {
    id: 'ventas',
    titulo: 'Ventas y cobros',
    icono: 'ventas',
    resumen: 'Lo que vendimos, lo que ya entró y lo que falta cobrar.',
    widgets: [
      ...putInTab('Resumen', [
        widgetDraft(3, 'kpi', 'Ventas con tarjeta', CARD_SALES),
        widgetDraft(3, 'kpi', 'Neto liquidado', SETTLEMENTS),
        widgetDraft(3, 'kpi', 'Comisiones e impuestos', DEDUCTIONS),
        widgetDraft(3, 'kpi', 'Operaciones', { ...CARD_SALES, metrica: 'cantidad' }),
        widgetDraft(12, 'area', 'Ventas por día', { ...CARD_SALES, agrupar: 'dia', comparar: true }),
        ...putInGroup('Dónde y cómo vendemos', [
          widgetDraft(6, 'dona', 'Ventas por procesadora', { ...CARD_SALES, agrupar: 'plataforma' }),
          widgetDraft(6, 'barras', 'Ventas por tarjeta', { ...CARD_SALES, agrupar: 'tarjeta' }),
          widgetDraft(12, 'barras', 'Ventas por sucursal', { ...CARD_SALES, agrupar: 'comercio' }),
        ]),
        widgetDraft(12, 'tabla', 'Últimas liquidaciones', SETTLEMENTS),
      ]),
      ...putInTab('Sucursales', [
        widgetDraft(12, 'mosaico', 'Cada sucursal', { ...CARD_SALES, agrupar: 'comercio' }),
        widgetDraft(12, 'apilado', 'Ventas por mes y sucursal', {
          ...CARD_SALES,
          periodo: 'anio_actual',
          dividir: 'comercio',
        }),
        widgetDraft(12, 'calor', 'Los días de más venta', { ...CARD_SALES, periodo: 'anio_actual' }),
      ]),
      ...putInTab('Tarjetas', [widgetDraft(12, 'ventas', 'Detalle de ventas con tarjeta')]),
      ...putInTab('Promociones', [widgetDraft(12, 'promociones', 'Costo de las promociones')]),
      ...putInTab('Cobros', [
        ...putInPanel('Lo que liquidaron las tarjetas', [
          widgetDraft(3, 'kpi', 'Presentado', { ...SETTLEMENTS, metrica: 'bruto', variante: 'compacto' }),
          widgetDraft(3, 'kpi', 'Comisiones y costos', { ...DEDUCTIONS, alcance: 'descuentos', variante: 'compacto' }),
          widgetDraft(3, 'kpi', 'Impuestos', { ...DEDUCTIONS, alcance: 'impuestos', variante: 'compacto' }),
          widgetDraft(3, 'kpi', 'Liquidaciones', { ...SETTLEMENTS, metrica: 'cantidad', variante: 'compacto' }),
          widgetDraft(12, 'cascada', 'Del bruto al neto', { entidad: 'liquidaciones' }),
        ]),
        ...putInGroup('Cuándo entra y cuánto cuesta', [
          widgetDraft(12, 'columnas', 'Neto por semana', { ...SETTLEMENTS, periodo: '90d', agrupar: 'semana' }),
          widgetDraft(12, 'desglose', 'Descuentos por concepto', { ...DEDUCTIONS, agrupar: 'concepto' }),
        ]),
      ]),
      ...putInTab('Liquidaciones', [widgetDraft(12, 'liquidaciones', 'Detalle de liquidaciones')]),
      ...putInTab('Acreditaciones', [widgetDraft(12, 'cobros', 'Acreditaciones en el banco')]),
    ],
  },
  template: { id: 'brivok.ventas', categoria: 'Ventas' },
} satisfies SectionFile
