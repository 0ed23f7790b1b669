import { asText } from '#base/values.ts'
import type { Amount, WidgetSource } from '#core/api/widgetRecords.ts'
import { currencySymbol, formatCompact, formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { currentRegion } from '#locale/regions.ts'

export type ValueFormat = (value: Amount | undefined) => string

const hasCountMetric = (source?: WidgetSource) => source?.metrica === 'cantidad'
const currencyOfSource = (source?: WidgetSource) => (!source?.tipo_cambio && source?.moneda) || 'ARS'

/** The width of a digit in large figures, as a fraction of the font size. */
const DIGIT_WIDTH = 0.6

/**
 * Returns the font size for a large figure: `size`, or less if the figure would take more than `share` of the width of
 * its CSS container.
 */
export const fittingFontSize = (figure: string, size: string, share = 1) =>
  `min(${size}, ${(100 * share) / (figure.length * DIGIT_WIDTH)}cqi)`

export const formatCount: ValueFormat = (value) => (value == null ? MISSING : formatNumber(value, 3))

/** Returns the function that formats a widget's values. Amounts without a currency are in pesos in every region. */
export const widgetValueFormat = (source?: WidgetSource): ValueFormat =>
  hasCountMetric(source) ? formatCount : (value) => formatMoney(value, currencyOfSource(source))

/** Returns a short amount without line breaks: "-$ 39,9 M". */
export const formatShortMoney = (value: number, currency: string) =>
  `${value < 0 ? '-' : ''}${currencySymbol(currency)} ${formatCompact(Math.abs(value))}`.replace(/\s/g, '\u00a0')

export const shortWidgetValueFormat = (source?: WidgetSource) => (value: number) =>
  hasCountMetric(source) ? formatCompact(value) : formatShortMoney(value, currencyOfSource(source))

type WithCurrency = { moneda?: unknown }

function validCurrencyCode({ moneda }: WithCurrency) {
  const code = asText(moneda).trim().toUpperCase()
  return /^[A-Z]{3}$/.test(code) ? code : undefined
}

/** Returns the currency of a table row or tax line: its own, or else the widget's, or else the region's. */
export function rowCurrency(row: WithCurrency, source?: WidgetSource): string {
  if (source?.tipo_cambio) return 'ARS'
  return validCurrencyCode(row) ?? (source?.moneda || currentRegion().moneda)
}

/** Returns a copy of the widget's source. If the point names a currency, the copy has that currency. */
export const withCurrencyOfPoint = (point: WithCurrency, source?: WidgetSource): WidgetSource => ({
  ...source,
  moneda: validCurrencyCode(point) ?? source?.moneda,
})

export const hasSeveralCurrencies = (points: WithCurrency[], source?: WidgetSource) =>
  !hasCountMetric(source) &&
  new Set(points.map((point) => currencyOfSource(withCurrencyOfPoint(point, source)))).size > 1

/** Returns a formatted sum for each currency, because amounts in different currencies must not be added up. */
export function formatSumsByCurrency<Row>(rows: Row[], amount: (row: Row) => number, currency: (row: Row) => string) {
  return [...Map.groupBy(rows, currency)].map(([code, group]) => formatMoney(sumOf(group.map(amount)), code))
}

export const sumOf = (values: Array<Amount | undefined>) => values.reduce<number>((sum, value) => sum + (value ?? 0), 0)

export const magnitude = ({ valor }: { valor: Amount }) => Math.abs(valor ?? 0)

/** Formats a ratio in percent. Values below 10 % have one decimal. */
export const formatRatioAsPercent = (ratio: number) => `${formatNumber(ratio * 100, Math.abs(ratio) < 0.1 ? 1 : 0)} %`

/** Shown for a share that would round to zero. */
export const TINY_SHARE = '<0,1 %'

export const formatShare = (ratio: number) => (ratio > 0 && ratio < 0.001 ? TINY_SHARE : formatRatioAsPercent(ratio))

/** Returns 0 for a change that would show as "0 %". Such a change has no sign, arrow or color. */
export const zeroIfRoundsToZero = (ratio: number) => (Math.abs(ratio) < 0.0005 ? 0 : ratio)

export function formatChangeInPercent(ratio: Amount): string {
  if (ratio == null) return MISSING
  const change = zeroIfRoundsToZero(ratio)
  return `${change > 0 ? '+' : ''}${formatNumber(change * 100, 1)} %`
}
