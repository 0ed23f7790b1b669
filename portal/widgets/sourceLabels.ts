// Labels for the data source of a widget, and rules that depend on it.
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { Amount, WidgetSource } from '#core/api/widgetRecords.ts'
import { getLanguage } from '#locale/language.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { formatCount, zeroIfRoundsToZero } from './valueFormats.ts'

type Key = TextKey<typeof widgetTexts>
type WithSource = Pick<WidgetRecord, 'fuente'>

const createLabels = (keys: Record<string, Key>): ReadonlyMap<string, Key> => new Map(Object.entries(keys))

export const periodLabels = createLabels({
  '7d': 'w.p7d',
  '30d': 'w.p30d',
  '90d': 'w.p90d',
  mes_actual: 'w.cur_month',
  mes_anterior: 'w.prev_month',
  anio_actual: 'w.cur_year',
  todo: 'w.all_hist',
})
const metricLabels = createLabels({
  bruto: 'w.m_bruto',
  neto: 'w.m_neto',
  cantidad: 'w.m_cant',
  importe: 'w.m_imp',
  costo: 'w.m_costo',
  monto: 'w.m_monto',
  // Labels for the metric of one kind of record, such as invoices. They take precedence over the labels above.
  'facturas neto': 'w.m_pagar',
  'movimientos neto': 'w.m_importe',
  'movimientos bruto': 'w.m_importe',
  'ventas bruto': 'w.m_vendido',
})
export const taxScopeLabels = createLabels({ impuestos: 'w.s_tax', descuentos: 'w.s_disc', todo: 'w.s_all' })
export const promoMetricLabels = createLabels({ costo: 'w.p_cost', monto: 'w.p_sold', cantidad: 'w.p_sales' })
export const taxFamilyLabels = createLabels({
  iva: 'w.f_iva',
  iibb: 'w.f_iibb',
  ganancias: 'w.f_gan',
  sirtac: 'w.f_sirtac',
  isr: 'w.f_isr',
  consumo: 'w.f_consumo',
  ica: 'w.f_ica',
  gmf: 'w.f_gmf',
  iss: 'w.f_iss',
  icms: 'w.f_icms',
  pis_cofins: 'w.f_pis',
  cbs_ibs: 'w.f_cbs',
  previsional: 'w.f_prev',
  comision: 'w.f_com',
  financiero: 'w.f_fin',
  ventas: 'w.f_ventas',
  detraccion: 'w.f_detraccion',
  transacciones: 'w.f_transacciones',
})
const recordNouns = createLabels({
  facturas: 'w.n_facturas',
  liquidaciones: 'w.n_liquidaciones',
  ventas: 'w.n_ventas',
  movimientos: 'w.n_movimientos',
})

const translate = (key: Key, values?: { n: number }) => textsIn(getLanguage(), widgetTexts)(key, values)

/** Returns the label of a value in the user's language, or the value itself if the table has no label for it. */
export function translateValue(table: ReadonlyMap<string, Key>, value: string): string {
  const key = table.get(value)
  return key ? translate(key) : value
}

export function metricLabel(source?: WidgetSource): string {
  const metric = source?.metrica || 'neto'
  const entityMetric = `${source?.entidad} ${metric}`
  return translateValue(metricLabels, metricLabels.has(entityMetric) ? entityMetric : metric)
}

/** Returns a text such as "1 factura" or "1.200 registros". */
export const formatRecordCount = ({ fuente }: WithSource, n: number) =>
  `${formatCount(n)} ${translate(recordNouns.get(fuente?.entidad ?? '') ?? 'w.records', { n })}`

export function higherIsBetter({ fuente }: WithSource): boolean {
  if (fuente?.umbral) return fuente.umbral.peor === 'bajo'
  const isCost = ['impuestos', 'promociones'].includes(fuente?.origen ?? '')
  return !isCost && !['facturas', 'documentos'].includes(fuente?.entidad ?? '')
}

/** Returns the CSS class for a change: green if it is good, red if it is bad. Undefined if it rounds to zero. */
export function colorClassOfChange(widget: WithSource, change: Amount | undefined) {
  if (change && zeroIfRoundsToZero(change)) return change > 0 === higherIsBetter(widget) ? 'text-ok' : 'text-bad'
}

export const isGroupedByPeriod = ({ fuente }: WithSource) => ['dia', 'semana', 'mes'].includes(fuente?.agrupar ?? '')

export const isGroupedByInstitution = ({ fuente }: WithSource) =>
  ['plataforma', 'banco', 'tarjeta'].includes(fuente?.agrupar ?? '')
