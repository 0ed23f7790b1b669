import type { WidgetPoint, WidgetSource } from '#core/api/widgetRecords.ts'
import { addDays, addMonths, daysBetween, monthOf, monthRange } from '#locale/calendar.ts'
import { rejectRequest } from '../demo.ts'
import type { DayRange } from '../routes/periods.ts'
import type { Scope } from '../routes/scopeOf.ts'
import { computeFigure, type Fact, familyOf, findFacts } from './facts.ts'

const MAX_DAYS = 3660

/** Returns the calendar week of a day. A week belongs to the year of its Thursday. */
function weekOf(day: string): string {
  const thursday = addDays(day, 3 - ((new Date(day).getUTCDay() + 6) % 7))
  const year = thursday.slice(0, 4)
  return `${year}-S${String(Math.floor(daysBetween(`${year}-01-01`, thursday) / 7) + 1).padStart(2, '0')}`
}

const PERIODS: Record<string, (day: string) => string> = { dia: (day) => day, semana: weekOf, mes: monthOf }

type Group = [name: string | null | undefined, ref?: string]

/**
 * The fields to group by. Each function returns the name and the `ref` of a fact's group. For a platform or a store,
 * `ref` is the value to filter by.
 */
const GROUPS: Record<string, (fact: Fact) => Group> = {
  plataforma: ({ platform }) => [platform?.name, platform?.id],
  banco: ({ platform }) => [platform?.name, platform?.id],
  comercio: ({ store }) => [store?.name, store?.id],
  provincia: ({ store, province = store?.province }) => [province],
  tarjeta: ({ card }) => [card],
  cliente: ({ subject }) => [subject],
  concepto: ({ subject }) => [subject],
  familia: ({ deduction }) => [deduction && familyOf(deduction)[1]],
}

export const isPeriodUnit = (by: string) => by in PERIODS

/** Groups the facts, largest group first. */
export function groupFacts(facts: Fact[], by: string, source?: WidgetSource) {
  const groupOf = GROUPS[by] ?? rejectRequest(400, 'No se puede agrupar por ese campo.')
  // Do not group by name: the user may have given two stores the same one.
  return [...Map.groupBy(facts, (fact) => groupOf(fact)[1] ?? groupOf(fact)[0] ?? '')]
    .map(([ref, members]) => {
      const clave = groupOf(members[0] as Fact)[0] ?? 'Sin informar'
      return { members, point: { clave, ref, ...computeFigure(members, source) } }
    })
    .sort((a, b) => Math.abs(b.point.valor ?? 0) - Math.abs(a.point.valor ?? 0))
}

/** Returns one point for each day, week or month of the span, including those without facts. */
export function groupByPeriod(
  scope: Scope,
  facts: Fact[],
  span: DayRange,
  by: string,
  source?: WidgetSource,
): WidgetPoint[] {
  const keyOf = PERIODS[by] ?? monthOf
  const length = daysBetween(span.desde, span.hasta) + 1
  if (length > MAX_DAYS) rejectRequest(400, 'El período es demasiado largo para un gráfico.')
  const keys = new Set(Array.from({ length }, (_, offset) => keyOf(addDays(span.desde, offset))))
  const byKey = Map.groupBy(facts, ({ record }) => keyOf(scope.dayOf(record) ?? span.desde))
  return [...keys].map((clave) => ({ clave, ref: clave, ...computeFigure(byKey.get(clave) ?? [], source) }))
}

/** Returns the records behind the point with this `ref`. */
export function factsOfPoint(scope: Scope, facts: Fact[], by: string, ref: string): Fact[] {
  const keyOf = PERIODS[by]
  if (!keyOf) return groupFacts(facts, by).find(({ point }) => point.ref === ref)?.members ?? []
  const { desde } = periodOfFacts(scope, facts)
  return facts.filter(({ record }) => keyOf(scope.dayOf(record) ?? desde) === ref)
}

export const periodOfFacts = (scope: Scope, facts: Fact[]) => scope.periodToShow(facts.map(({ record }) => record))

function sameDayLastYear(day: string): string {
  const month = addMonths(monthOf(day), -12)
  return [month + day.slice(7), monthRange(month).hasta].sort()[0] ?? day
}

/** Returns the facts that a widget is compared with. If its period is all time, there are none. */
export function findComparisonFacts(scope: Scope, source?: WidgetSource) {
  const { period, previous } = scope
  const lastYear = period && { desde: sameDayLastYear(period.desde), hasta: sameDayLastYear(period.hasta) }
  const span = source?.comparar === 'anio_anterior' ? lastYear : previous
  return span && { span, facts: findFacts(scope.withPeriod(span), source) }
}
