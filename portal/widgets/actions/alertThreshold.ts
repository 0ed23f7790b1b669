import type { NewAlert } from '#core/api/boardRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { parseAmount } from '#locale/parseAmount.ts'

type Threshold = Omit<NewAlert['condicion'], 'widget'>

/**
 * Suggests a threshold from the widget's own limit. For a count, the threshold is one step before the limit, so that
 * the alert is already sent when the count reaches the limit: "more than 9" instead of "more than 10".
 */
export function suggestThreshold(source?: WidgetSource): Threshold {
  if (!source?.umbral) return { cuando: 'mayor', valor: 0 }
  const { peor, alerta, atencion } = source.umbral
  const limit = alerta ?? atencion ?? 0
  const step = source.metrica === 'cantidad' ? 1 : 0
  return peor === 'bajo' ? { cuando: 'menor', valor: limit + step } : { cuando: 'mayor', valor: limit - step }
}

export const formatThreshold = (value: number, locale: string) =>
  value.toLocaleString(locale, { useGrouping: false, maximumFractionDigits: 20 })

/** Parses the typed threshold. Unlike an amount, it may have more than two decimals. An empty text is 0. */
export function parseThreshold(text: string, locale: string): number | undefined {
  const { cents } = parseAmount(text, locale)
  const value = cents === undefined ? Number(text.replace(',', '.')) : cents / 100
  return Number.isFinite(value) ? value : undefined
}
