import type { NewAlert } from '#core/api/boardRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { parseAmount } from '#locale/parseAmount.ts'

type Threshold = Omit<NewAlert['condicion'], 'widget'>

/**
 * Suggests a threshold from the widget's own limit. A count gets one step less, so that reaching the limit already
 * triggers the alert.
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

/**
 * Parses the typed value. Returns an unchanged suggestion as it is, because it may have more decimals than can be
 * typed.
 */
export function parseThreshold(text: string, suggested: number, locale: string): number | undefined {
  if (text === formatThreshold(suggested, locale)) return suggested
  const { cents } = parseAmount(text, locale)
  return cents === undefined ? undefined : cents / 100
}
