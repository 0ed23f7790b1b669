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
import { useClearReplacedDrills, useControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'collections-workspace'> {}
}

export type CollectionsView = 'calendario' | 'acreditaciones' | GroupKind | 'evolucion'

export type CollectionsControls = ListControls<CollectionsView, PayoutFilter> & {
  /** The month that the user chose in the calendar. Without it, the section's month is used, if there is one. */
  month?: string
  day?: string
  /** The sort of all three tables. */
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
 * Keeps the controls of the workspace. If the section's period changes, it replaces the month or day chosen in the
 * calendar.
 */
export function useCollectionsControls({ mes, periodo, desde, hasta, ...filters }: SectionFilters) {
  const period = [mes, periodo, desde, hasta].join('|')
  const [controls, change] = useControls(INITIAL_CONTROLS, period, KEPT_CONTROLS)
  // The calendar hides the section's period. If the same period comes back, the day clicked there stays.
  const [chosenPeriod, setChosenPeriod] = useState(period)
  if (periodo && period !== chosenPeriod) setChosenPeriod(period)
  const { plataforma, comercio: sucursal, tarjeta } = filters
  useClearReplacedDrills({ day: chosenPeriod, plataforma, sucursal, tarjeta }, change)
  return [controls, change] as const
}

function periodOf({ periodo, desde, hasta }: SectionFilters, month?: string, day?: string) {
  if (day) return { periodo: 'rango', desde: day, hasta: day }
  return month && isValidDay(`${month}-01`) ? { periodo: 'rango', ...monthRange(month) } : { periodo, desde, hasta }
}

/**
 * Returns the controls for another month of the calendar. If the section has no month either, the current one is left
 * out: without any month, the calendar also includes all late payouts, as when it was opened.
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

/** Returns the controls for the list behind a figure. */
export const controlsForFigure = (status: PayoutFilter) => ({ view: 'acreditaciones', status }) as const

const ALERT_FILTERS: PayoutFilter[] = ['atrasadas', 'sin_cruzar', 'sin_banco']

export const controlsForAlert = (tipo: string) =>
  controlsForFigure(ALERT_FILTERS.find((each) => each === tipo) ?? 'sin_neto')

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
    ...controlsForFigure('todas'),
    ...(typeof fecha === 'string' && { day: fecha }),
    ...(typeof plataforma === 'string' && { plataforma: { clave: plataforma, nombre } }),
  }
}
