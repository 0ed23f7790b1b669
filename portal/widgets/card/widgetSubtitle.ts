import { joinWithDots } from '#base/text.ts'
import { asList, asRecord } from '#base/values.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { hasNoSubtitle, hidesPeriodLabel, isChartKind, isFigure, usesSectionSearch } from '#kit/sections/kindTraits.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { currentRegion } from '#locale/regions.ts'
import type { widgetTexts } from '#locale/texts/widgets.ts'
import type { Translator } from '#locale/translate.ts'
import {
  metricLabel,
  periodLabels,
  promoMetricLabels,
  taxFamilyLabels,
  taxScopeLabels,
  translateValue,
} from '../sourceLabels.ts'
import { hasSeveralCurrencies, withCurrencyOfPoint } from '../valueFormats.ts'
import type { DisplayedData } from './useWidgetData.ts'

type Texts = Translator<typeof widgetTexts>

function labelOfMeasure({ tipo, fuente }: WidgetRecord, t: Texts) {
  if (tipo === 'cascada') return t('w.bridge_label')
  if (tipo === 'antiguedad') return t('w.aging_label')
  if (fuente?.origen === 'promociones') return translateValue(promoMetricLabels, fuente.metrica || 'costo')
  if (fuente?.origen === 'impuestos') {
    const { familia, alcance } = fuente
    return familia ? translateValue(taxFamilyLabels, familia) : translateValue(taxScopeLabels, alcance || 'impuestos')
  }
  return fuente?.metrica && tipo !== 'tabla' && metricLabel(fuente)
}

function periodLabel({ periodo, desde, hasta }: WidgetSource, t: Texts) {
  if (periodo === 'todo') return t('w.whole_period')
  return periodo === 'rango' ? formatDateRange(desde, hasta) : translateValue(periodLabels, periodo || '30d')
}

/**
 * Returns the currency of a chart if it is not that of the company's region. The chart's axis has no room to show it.
 */
function foreignCurrencyOfChart({ widget, data }: DisplayedData) {
  const points = asList(data?.puntos).map(asRecord)
  // Points in several currencies are shown as a table, in which each amount has its own currency.
  if (!isChartKind(widget) || hasSeveralCurrencies(points, widget.fuente)) return undefined
  const { moneda, tipo_cambio, metrica } = withCurrencyOfPoint(points[0] ?? {}, widget.fuente)
  return metrica !== 'cantidad' && !tipo_cambio && moneda !== currentRegion().moneda && moneda
}

/** Returns the measure, currency, filters and period of a widget: "Neto · USD · Payway · “corralón” · Mes actual". */
export function widgetSubtitle(displayed: DisplayedData, t: Texts, platformName: (code: string) => string) {
  const { widget, filters, storeName } = displayed
  if (hasNoSubtitle(widget)) return ''
  if (widget.tipo === 'reloj') return widget.fuente?.objetivo ? t('w.clock_countdown') : ''
  const code = filters.plataforma || widget.fuente?.plataforma
  const platform = code && platformName(code)
  if (widget.tipo === 'ejecuciones') return platform || t('w.all_platforms')
  return joinWithDots(
    !isFigure(widget) && labelOfMeasure(widget, t),
    foreignCurrencyOfChart(displayed),
    platform,
    storeName || filters.comercio,
    filters.buscar && usesSectionSearch(widget) && `“${filters.buscar}”`,
    !hidesPeriodLabel(widget) && periodLabel(filters.periodo ? filters : (widget.fuente ?? {}), t),
  )
}
