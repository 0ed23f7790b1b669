import { joinFacts } from '#base/text.ts'
import type { SectionFacets, SectionFilters } from '#core/api/boardRecords.ts'
import { periodRange } from '#kit/sections/periodRange.ts'
import type { AvailableFilters } from '#kit/sections/sectionFilters.ts'
import { isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import type { boardTexts } from '#locale/texts/board.ts'
import type { Translator } from '#locale/translate.ts'

/** What every control of the bar gets. A change goes back as a whole new set of values. */
export type FilterEditor = {
  values: SectionFilters
  setValues: (values: SectionFilters) => void
  facets?: SectionFacets
}

/** The month that the range is exactly, or the empty text. A range asked for as two dates stays two dates. */
export function pickedMonth({ periodo, desde = '', hasta, entre_fechas }: SectionFilters): string {
  if (periodo !== 'rango' || entre_fechas || !isValidDay(desde)) return ''
  const whole = monthRange(monthOf(desde))
  return whole.desde === desde && whole.hasta === hasta ? monthOf(desde) : ''
}

export function hasFilterToClear(values: SectionFilters, { keys, search }: AvailableFilters): boolean {
  const fields = keys.flatMap((key) => (key === 'periodo' ? ['periodo', 'desde', 'hasta', 'tipo_fecha'] : key))
  return Boolean(search && values.buscar) || fields.some((field) => field !== 'sociedad' && values[field])
}

/** Nothing was ever loaded: no day, and nothing to filter by. While the facets are unknown, nobody can tell. */
export function hasNoData(facets?: SectionFacets) {
  if (!facets || facets.datos_desde || facets.datos_hasta) return false
  const { plataformas, comercios, campos } = facets
  const choices = [plataformas, comercios, ...(campos ?? []).map(({ valores }) => valores)]
  return choices.every((values) => !values?.length)
}

/** How much of the loaded data the chosen period takes in, when that is none or all of it. */
export function coverageOf(values: SectionFilters, facets?: SectionFacets, today?: string) {
  const range = periodRange(values, today)
  const { datos_desde: first, datos_hasta: last } = facets ?? {}
  if (!range || !first || !last) return undefined
  if (range.hasta < first || range.desde > last) return 'none'
  return range.desde <= first && range.hasta >= last ? 'all' : undefined
}

/** Empty while nothing narrows the section. The default period is each widget's own, which says so itself. */
export function describeFilters(
  { values, facets }: FilterEditor,
  { keys, search }: Pick<AvailableFilters, 'keys' | 'search'>,
  t: Translator<typeof boardTexts>,
): string {
  const chosen = (key: string) => (keys.includes(key) ? values[key] : undefined)
  const named = (value: string | undefined, options: SectionFacets['plataformas']) =>
    options?.find(({ valor }) => valor === value)?.nombre || value
  const range = chosen('periodo') && periodRange(values)
  return joinFacts(
    range ? formatDateRange(range.desde, range.hasta) : chosen('periodo') === 'todo' && t('board.all'),
    keys.includes('periodo') && values.tipo_fecha === 'presentacion' && t('board.presentation'),
    named(chosen('plataforma'), facets?.plataformas),
    named(chosen('comercio'), facets?.comercios),
    ...(facets?.campos ?? []).map(({ campo }) => chosen(campo)),
    search && values.buscar,
  )
}
