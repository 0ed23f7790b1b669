import { joinWithDots } from '#base/text.ts'
import type { SectionFacets, SectionFilters } from '#core/api/boardRecords.ts'
import { periodRange } from '#kit/sections/periodRange.ts'
import type { AvailableFilters } from '#kit/sections/sectionFilters.ts'
import { isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import type { boardTexts } from '#locale/texts/board.ts'
import type { Translator } from '#locale/translate.ts'

/** The props of every control in the bar. `setValues` expects the complete new set of values. */
export type FilterEditor = {
  values: SectionFilters
  setValues: (values: SectionFilters) => void
  facets?: SectionFacets
}

/**
 * Returns the month if the range is exactly one month, otherwise an empty text. A range entered as two dates does not
 * count as a month.
 */
export function pickedMonth({ periodo, desde = '', hasta, entre_fechas }: SectionFilters): string {
  if (periodo !== 'rango' || entre_fechas || !isValidDay(desde)) return ''
  const whole = monthRange(monthOf(desde))
  return whole.desde === desde && whole.hasta === hasta ? monthOf(desde) : ''
}

export function hasFilterToClear(values: SectionFilters, { keys, search }: AvailableFilters): boolean {
  const fields = keys.flatMap((key) => (key === 'periodo' ? ['periodo', 'desde', 'hasta', 'tipo_fecha'] : key))
  return Boolean(search && values.buscar) || fields.some((field) => field !== 'sociedad' && values[field])
}

/** Whether the chosen period covers none or all of the loaded data. Undefined if it covers a part. */
export function dataCoverageOfPeriod(values: SectionFilters, facets?: SectionFacets, today?: string) {
  const range = periodRange(values, today)
  const { datos_desde: first, datos_hasta: last } = facets ?? {}
  if (!range || !first || !last) return undefined
  if (range.hasta < first || range.desde > last) return 'none'
  return range.desde <= first && range.hasta >= last ? 'all' : undefined
}

/**
 * Returns a text with the active filters, or an empty text. The default period is not mentioned, because each widget
 * has its own and shows it.
 */
export function describeFilters(
  { values, facets }: FilterEditor,
  { keys, search }: Pick<AvailableFilters, 'keys'> & Partial<AvailableFilters>,
  t: Translator<typeof boardTexts>,
): string {
  const activeValue = (key: string) => (keys.includes(key) ? values[key] : undefined)
  const nameOf = (value: string | undefined, options: SectionFacets['plataformas']) =>
    options?.find(({ valor }) => valor === value)?.nombre || value
  const range = activeValue('periodo') && periodRange(values)
  return joinWithDots(
    range ? formatDateRange(range.desde, range.hasta) : activeValue('periodo') === 'todo' && t('board.all'),
    keys.includes('periodo') && values.tipo_fecha === 'presentacion' && t('board.presentation'),
    nameOf(activeValue('plataforma'), facets?.plataformas),
    nameOf(activeValue('comercio'), facets?.comercios),
    ...(facets?.campos ?? []).map(({ campo }) => activeValue(campo)),
    search && values.buscar,
  )
}
