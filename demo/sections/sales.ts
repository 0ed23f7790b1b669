import { CARD_SALES, DEDUCTED, group, panel, SETTLED, tab, widget } from '../board/drafts.ts'
import type { SectionFile } from '../board/sections.ts'

export default {
  index: 100,
  section: {
    id: 'ventas',
    titulo: 'Ventas y cobros',
    icono: 'ventas',
    resumen: 'Lo que vendimos, lo que ya entró y lo que falta cobrar.',
    widgets: [
      ...tab('Resumen', [
        widget(3, 'kpi', 'Ventas con tarjeta', CARD_SALES),
        widget(3, 'kpi', 'Neto liquidado', SETTLED),
        widget(3, 'kpi', 'Comisiones e impuestos', DEDUCTED),
        widget(3, 'kpi', 'Operaciones', { ...CARD_SALES, metrica: 'cantidad' }),
        widget(12, 'area', 'Ventas por día', { ...CARD_SALES, agrupar: 'dia', comparar: true }),
        ...group('Dónde y cómo vendemos', [
          widget(6, 'dona', 'Ventas por procesadora', { ...CARD_SALES, agrupar: 'plataforma' }),
          widget(6, 'barras', 'Ventas por tarjeta', { ...CARD_SALES, agrupar: 'tarjeta' }),
          widget(12, 'barras', 'Ventas por sucursal', { ...CARD_SALES, agrupar: 'comercio' }),
        ]),
        widget(12, 'tabla', 'Últimas liquidaciones', SETTLED),
      ]),
      ...tab('Sucursales', [
        widget(12, 'mosaico', 'Cada sucursal', { ...CARD_SALES, agrupar: 'comercio' }),
        widget(12, 'apilado', 'Ventas por mes y sucursal', {
          ...CARD_SALES,
          periodo: 'anio_actual',
          dividir: 'comercio',
        }),
        widget(12, 'calor', 'Los días de más venta', { ...CARD_SALES, periodo: 'anio_actual' }),
      ]),
      ...tab('Tarjetas', [widget(12, 'ventas', 'Detalle de ventas con tarjeta')]),
      ...tab('Promociones', [widget(12, 'promociones', 'Costo de las promociones')]),
      ...tab('Cobros', [
        ...panel('Lo que liquidaron las tarjetas', [
          widget(3, 'kpi', 'Presentado', { ...SETTLED, metrica: 'bruto', variante: 'compacto' }),
          widget(3, 'kpi', 'Comisiones y costos', { ...DEDUCTED, alcance: 'descuentos', variante: 'compacto' }),
          widget(3, 'kpi', 'Impuestos', { ...DEDUCTED, alcance: 'impuestos', variante: 'compacto' }),
          widget(3, 'kpi', 'Liquidaciones', { ...SETTLED, metrica: 'cantidad', variante: 'compacto' }),
          widget(12, 'cascada', 'Del bruto al neto', { entidad: 'liquidaciones' }),
        ]),
        ...group('Cuándo entra y cuánto cuesta', [
          widget(12, 'columnas', 'Neto por semana', { ...SETTLED, periodo: '90d', agrupar: 'semana' }),
          widget(12, 'desglose', 'Descuentos por concepto', { ...DEDUCTED, agrupar: 'concepto' }),
        ]),
      ]),
      ...tab('Liquidaciones', [widget(12, 'liquidaciones', 'Detalle de liquidaciones')]),
      ...tab('Acreditaciones', [widget(12, 'cobros', 'Acreditaciones en el banco')]),
    ],
  },
  template: { id: 'brivok.ventas', categoria: 'Ventas' },
} satisfies SectionFile
