import type { SectionFacets, SectionFilters } from '#core/api/boardRecords.ts'
import { periodRange } from '#kit/sections/periodRange.ts'
import type { OfferedFilters } from '#kit/sections/sectionFilters.ts'
import { isRealDay, monthOf, monthRange } from '#locale/calendar.ts'

/** What every control of the bar gets. A change goes back as a whole new set of values. */
export type FilterEditor = {
  values: SectionFilters
  setValues: (values: SectionFilters) => void
  facets?: SectionFacets
}

/** The month that the range is exactly, or the empty text. */
export function pickedMonth({ periodo, desde = '', hasta }: SectionFilters): string {
  if (periodo !== 'rango' || !isRealDay(desde)) return ''
  const whole = monthRange(monthOf(desde))
  return whole.desde === desde && whole.hasta === hasta ? monthOf(desde) : ''
}

export function hasFilterToClear(values: SectionFilters, { keys, search }: OfferedFilters): boolean {
  const fields = keys.flatMap((key) => (key === 'periodo' ? ['periodo', 'desde', 'hasta', 'tipo_fecha'] : key))
  return Boolean(search && values.buscar) || fields.some((field) => field !== 'sociedad' && values[field])
}

/** How much of the loaded data the chosen period takes in, when that is none or all of it. */
export function coverageOf(values: SectionFilters, facets?: SectionFacets, today?: string) {
  const range = periodRange(values, today)
  const { datos_desde: first, datos_hasta: last } = facets ?? {}
  if (!range || !first || !last) return undefined
  if (range.hasta < first || range.desde > last) return 'none'
  return range.desde <= first && range.hasta >= last ? 'all' : undefined
}
