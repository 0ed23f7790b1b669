import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'

type Draft = [when: RegExp, tipo: string, titulo: string, fuente: WidgetSource]

const CARDS = { entidad: 'ventas', metrica: 'bruto', periodo: '30d' }
const INVOICED = { origen: 'facturacion', metrica: 'bruto', periodo: 'anio_actual' }
const DEDUCTED = { origen: 'impuestos', alcance: 'todo' }

/** The widgets that users can ask for. If several match a message, the first one is used. */
const DRAFTS: Draft[] = [
  [/servicios|facturas a pagar/, 'tabla', 'Facturas de servicios', { entidad: 'facturas', periodo: '90d' }],
  [/detalle de (las )?ventas/, 'ventas', 'Detalle de ventas con tarjeta', { periodo: 'mes_actual' }],
  [/antiguedad|nos deben/, 'antiguedad', 'Lo que nos deben', { origen: 'facturacion' }],
  [/cascada|bruto al? neto/, 'cascada', 'Del bruto al neto', { periodo: 'mes_anterior' }],
  [
    /(impuestos|comisiones).*por mes/,
    'apilado',
    'Lo que descontaron las tarjetas',
    { ...DEDUCTED, periodo: 'anio_actual', dividir: 'familia' },
  ],
  [/impuestos|comisiones/, 'desglose', 'Descuentos por concepto', { ...DEDUCTED, periodo: 'mes_anterior' }],
  [/liquidaciones/, 'tabla', 'Últimas liquidaciones', { entidad: 'liquidaciones' }],
  [/hallazgos|para mirar/, 'hallazgos', 'Para mirar hoy', {}],
  [/actualizaciones|ejecuciones/, 'ejecuciones', 'Últimas actualizaciones', {}],
  [/calor/, 'calor', 'Ventas con tarjeta por día', { ...CARDS, periodo: 'anio_actual' }],
  [/comparativo/, 'comparativo', 'Ventas con tarjeta por sucursal', { ...CARDS, agrupar: 'comercio' }],
  [/mosaico/, 'mosaico', 'Ventas por procesadora', { ...CARDS, agrupar: 'plataforma' }],
  [/por (sucursal|comercio|local)/, 'barras', 'Ventas con tarjeta por sucursal', { ...CARDS, agrupar: 'comercio' }],
  [/por (procesadora|plataforma|medio)/, 'dona', 'Ventas por procesadora', { ...CARDS, agrupar: 'plataforma' }],
  [/por tarjeta/, 'barras', 'Ventas por tarjeta', { ...CARDS, agrupar: 'tarjeta' }],
  [/por cliente/, 'barras', 'Facturación por cliente', { ...INVOICED, agrupar: 'cliente' }],
  [/por dia/, 'linea', 'Ventas con tarjeta por día', { ...CARDS, periodo: '90d', agrupar: 'dia' }],
  [/total|indicador|kpi/, 'kpi', 'Ventas con tarjeta', CARDS],
  [/dolar/, 'columnas', 'Facturación en dólares', { ...INVOICED, agrupar: 'mes', moneda: 'USD' }],
]
const BY_MONTH: Draft = [/./, 'area', 'Facturación por mes', { ...INVOICED, agrupar: 'mes', comparar: 'anio_anterior' }]

/** Matches any of the words that ask for a widget. */
export const WIDGET_SUBJECTS = new RegExp(['ventas|factur', ...DRAFTS.map(([when]) => when.source)].join('|'))

/**
 * Returns the widget that a message asks for. If the message names none, returns a comparison of this year's invoicing
 * with last year's.
 */
export function findRequestedWidget(words: string): Pick<WidgetRecord, 'tipo' | 'titulo' | 'ancho' | 'fuente'> {
  const [, tipo, titulo, fuente] = DRAFTS.find(([when]) => when.test(words)) ?? BY_MONTH
  return { tipo, titulo, ancho: tipo === 'kpi' ? 1 : ['tabla', 'ventas'].includes(tipo) ? 3 : 2, fuente: { ...fuente } }
}
