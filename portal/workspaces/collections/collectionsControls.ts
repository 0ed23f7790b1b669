import { useState } from 'react'
import { isRecord, parseJson } from '#base/values.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { PayoutFilter } from '#core/api/collectionRecords.ts'
import type { WidgetPoint } from '#core/api/widgetRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import {
  INITIAL_LIST_CONTROLS,
  type ListControls,
  visibleListFilters,
} from '#workspaces/shared/analytics/data/listControls.ts'
import { useControls, useResetOnSectionFilterChange } from '#workspaces/shared/analytics/data/useControls.ts'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'collections-workspace'> {}
}

export type CollectionsView = 'calendario' | 'acreditaciones' | GroupKind | 'evolucion'

export type CollectionsControls = ListControls<CollectionsView, PayoutFilter> & {
  /** The month that the user chose in the calendar. Without it, the section's month is used, if there is one. */
  month?: string
  day?: string
  /** How the three tables of groups are sorted. */
  groupSort: Sort
}

export const INITIAL_CONTROLS: CollectionsControls = {
  ...INITIAL_LIST_CONTROLS,
  view: 'calendario',
  groupSort: { key: 'neto', dir: 'desc' },
}

const KEPT_CONTROLS: Array<keyof CollectionsControls> = [
  ...(['view', 'status', 'sort', 'groupSort', 'typed', 'open'] as const),
  ...(['day', 'plataforma', 'sucursal', 'tarjeta'] as const),
]

/**
 * Keeps the controls of the workspace. When the user changes the section's period, the month and day that were chosen
 * in the calendar are cleared. When a change of view hides or shows the period, only the month is cleared.
 */
export function useCollectionsControls({ mes, periodo, desde, hasta, ...filters }: SectionFilters) {
  const period = [mes, periodo, desde, hasta].join('|')
  const [controls, change] = useControls(INITIAL_CONTROLS, period, KEPT_CONTROLS)
  // While the calendar is open, the section's period filter is hidden and `periodo` is undefined. Keep the last known
  // period, so that the clicked day is cleared only if the period really changes.
  const [chosenPeriod, setChosenPeriod] = useState(period)
  if (periodo && period !== chosenPeriod) setChosenPeriod(period)
  const { plataforma, comercio: sucursal, tarjeta } = filters
  useResetOnSectionFilterChange({ day: chosenPeriod, plataforma, sucursal, tarjeta }, change)
  return [controls, change] as const
}

function periodOf({ periodo, desde, hasta }: SectionFilters, month?: string, day?: string) {
  if (day) return { periodo: 'rango', desde: day, hasta: day }
  return month && isValidDay(`${month}-01`) ? { periodo: 'rango', ...monthRange(month) } : { periodo, desde, hasta }
}

/**
 * Returns the controls that show `month` in the calendar. For the current month, no month is requested, because the
 * response then includes all late payouts. This is not possible if the section sets a month (`mes`).
 */
export const controlsForMonth = (
  month: string,
  today: string,
  { mes }: SectionFilters,
): Partial<CollectionsControls> => ({
  month: month === monthOf(today) && !mes ? undefined : month,
  day: undefined,
})

/** Returns the request for the current controls, which override the section's filters. */
export function buildCollectionsQuery(filters: SectionFilters, controls: CollectionsControls, search = '') {
  const mes = controls.month ?? filters.mes
  return {
    mes,
    ...periodOf(filters, mes, controls.day),
    plataforma: controls.plataforma?.clave ?? filters.plataforma,
    comercio: controls.sucursal?.clave ?? filters.comercio,
    sociedad: filters.sociedad,
    tipo_fecha: filters.tipo_fecha,
    tarjeta: controls.tarjeta?.clave ?? filters.tarjeta,
    ...visibleListFilters('acreditaciones', controls, search),
    orden: controls.sort.key,
    dir: controls.sort.dir,
  }
}

/** Returns the controls that open the list of payouts, filtered by a status. */
export const controlsForPayoutStatus = (status: PayoutFilter) => ({ view: 'acreditaciones', status }) as const

const ALERT_FILTERS: PayoutFilter[] = ['atrasadas', 'sin_cruzar', 'sin_banco']

export const controlsForAlert = (tipo: string) =>
  controlsForPayoutStatus(ALERT_FILTERS.find((each) => each === tipo) ?? 'sin_neto')

/** Returns the controls for a click on a platform in one day of the calendar. */
export function controlsForCalendarClick({
  clave,
  ref,
}: Pick<WidgetPoint, 'clave' | 'ref'>): Partial<CollectionsControls> {
  if (!ref) return {}
  const picked = parseJson(ref)
  if (!isRecord(picked)) return { view: 'acreditaciones' }
  const { fecha, plataforma } = picked
  const [nombre = clave] = clave.split(' · ')
  return {
    ...controlsForPayoutStatus('todas'),
    ...(typeof fecha === 'string' && { day: fecha }),
    ...(typeof plataforma === 'string' && { plataforma: { clave: plataforma, nombre } }),
  }
}
