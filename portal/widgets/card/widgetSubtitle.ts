import { joinFacts } from '#base/text.ts'
import type { WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { hasNoSubtitle, hidesPeriodLabel, isChartKind, isFigure, takesSearch } from '#kit/sections/kindTraits.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { currentRegion } from '#locale/regions.ts'
import type { widgetTexts } from '#locale/texts/widgets.ts'
import type { Translator } from '#locale/translate.ts'
import {
  labelIn,
  metricLabel,
  periodLabels,
  promoMetricLabels,
  taxFamilyLabels,
  taxScopeLabels,
} from '../sourceLabels.ts'
import type { Figures } from './useWidgetData.ts'

type Texts = Translator<typeof widgetTexts>

function measureOf({ tipo, fuente }: WidgetRecord, t: Texts) {
  if (tipo === 'cascada') return t('w.bridge_label')
  if (tipo === 'antiguedad') return t('w.aging_label')
  if (fuente?.origen === 'promociones') return labelIn(promoMetricLabels, fuente.metrica || 'costo')
  if (fuente?.origen === 'impuestos') {
    const { familia, alcance } = fuente
    return familia ? labelIn(taxFamilyLabels, familia) : labelIn(taxScopeLabels, alcance || 'impuestos')
  }
  return fuente?.metrica && tipo !== 'tabla' && metricLabel(fuente)
}

function periodOf({ periodo, desde, hasta }: WidgetSource, t: Texts) {
  if (periodo === 'todo') return t('w.whole_period')
  return periodo === 'rango' ? formatDateRange(desde, hasta) : labelIn(periodLabels, periodo || '30d')
}

/** An axis has no room for its currency: nothing is said of the company's own, nor beside counts. */
function foreignCurrency(w: WidgetRecord) {
  const { moneda, tipo_cambio, metrica } = w.fuente ?? {}
  return isChartKind(w) && metrica !== 'cantidad' && !tipo_cambio && moneda !== currentRegion().moneda && moneda
}

/** What is measured, where and when: "Neto · USD · Payway · “corralón” · Mes actual". */
export function widgetSubtitle({ w, filters, storeName }: Figures, t: Texts, platformName: (code: string) => string) {
  if (hasNoSubtitle(w)) return ''
  if (w.tipo === 'reloj') return w.fuente?.objetivo ? t('w.clock_countdown') : ''
  const code = filters.plataforma || w.fuente?.plataforma
  const platform = code && platformName(code)
  if (w.tipo === 'ejecuciones') return platform || t('w.all_platforms')
  return joinFacts(
    !isFigure(w) && measureOf(w, t),
    foreignCurrency(w),
    platform,
    storeName || filters.comercio,
    filters.buscar && takesSearch(w) && `“${filters.buscar}”`,
    !hidesPeriodLabel(w) && periodOf(filters.periodo ? filters : (w.fuente ?? {}), t),
  )
}
