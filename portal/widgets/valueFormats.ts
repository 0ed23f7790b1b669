import { asText } from '#base/values.ts'
import type { Amount, WidgetSource } from '#core/api/widgetRecords.ts'
import { currencySign, formatCompact, formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { currentRegion } from '#locale/regions.ts'

export type ValueFormat = (value: Amount | undefined) => string

const isCount = (source?: WidgetSource) => source?.metrica === 'cantidad'
const currencyOf = (source?: WidgetSource) => (!source?.tipo_cambio && source?.moneda) || 'ARS'

/** A digit's width in the font of large figures, as a part of its size. */
const DIGIT_WIDTH = 0.6

/**
 * The font size of a large figure: a long amount gets smaller rather than cut at the edge of its `@container`, of whose
 * width it has this `share`.
 */
export const fittingSize = (figure: string, size: string, share = 1) =>
  `min(${size}, ${(100 * share) / (figure.length * DIGIT_WIDTH)}cqi)`

export const formatCount: ValueFormat = (value) => (value == null ? MISSING : formatNumber(value, 3))

/** The figures of a widget. One that names no currency is in pesos, whatever the region. */
export const widgetValueFormat = (source?: WidgetSource): ValueFormat =>
  isCount(source) ? formatCount : (value) => formatMoney(value, currencyOf(source))

/** "-$ 39,9 M", on one line. */
export const shortMoney = (value: number, currency: string) =>
  `${value < 0 ? '-' : ''}${currencySign(currency)} ${formatCompact(Math.abs(value))}`.replace(/\s/g, '\u00a0')

export const shortValueFormat = (source?: WidgetSource) => (value: number) =>
  isCount(source) ? formatCompact(value) : shortMoney(value, currencyOf(source))

type Valued = { moneda?: unknown }

function namedCurrency({ moneda }: Valued) {
  const code = asText(moneda).trim().toUpperCase()
  return /^[A-Z]{3}$/.test(code) ? code : undefined
}

/** The currency of a table's row or of a tax line: its own, else its widget's, else the region's. */
export function rowCurrency(row: Valued, source?: WidgetSource): string {
  if (source?.tipo_cambio) return 'ARS'
  return namedCurrency(row) ?? (source?.moneda || currentRegion().moneda)
}

/** A widget's source as it holds for one of its points, which may name a currency of its own. */
export const sourceForPoint = (point: Valued, source?: WidgetSource): WidgetSource => ({
  ...source,
  moneda: namedCurrency(point) ?? source?.moneda,
})

export const mixesCurrencies = (points: Valued[], source?: WidgetSource) =>
  !isCount(source) && new Set(points.map((point) => currencyOf(sourceForPoint(point, source)))).size > 1

/** One formatted sum for each currency: pesos and dollars are never added up. */
export function sumsByCurrency<Row>(rows: Row[], amount: (row: Row) => number, currency: (row: Row) => string) {
  return [...Map.groupBy(rows, currency)].map(([code, group]) => formatMoney(sumOf(group.map(amount)), code))
}

export const sumOf = (values: Array<Amount | undefined>) => values.reduce<number>((sum, value) => sum + (value ?? 0), 0)

export const magnitude = ({ valor }: { valor: Amount }) => Math.abs(valor ?? 0)

/** A ratio in per cent, with one decimal under ten. */
export const formatRatio = (ratio: number) => `${formatNumber(ratio * 100, Math.abs(ratio) < 0.1 ? 1 : 0)} %`

export const TINY_SHARE = '<0,1 %'

export const formatShare = (ratio: number) => (ratio > 0 && ratio < 0.001 ? TINY_SHARE : formatRatio(ratio))

/** A change that reads "0 %" is none: it has no sign, arrow or colour. */
export const roundedChange = (ratio: number) => (Math.abs(ratio) < 0.0005 ? 0 : ratio)

export function formatChange(ratio: Amount): string {
  if (ratio == null) return MISSING
  const change = roundedChange(ratio)
  return `${change > 0 ? '+' : ''}${formatNumber(change * 100, 1)} %`
}
