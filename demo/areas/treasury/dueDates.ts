import type { AgendaData, TimelineData } from '#core/api/treasuryRecords.ts'
import { addDays, daysBetween } from '#locale/calendar.ts'
import type { Fact } from '../../figures/facts.ts'
import { dueState } from '../../figures/tables.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits, sumInUnits } from '../../routes/units.ts'
import { recordsOfMonth } from './months.ts'

const MAX_BARS = 200
const MOST_URGENT_FIRST = ['vencida', 'hoy', 'semana', 'futura', 'pagada']

/** What the agenda needs of a bill, an invoice or a check. `open` is 0 once it is paid. */
type DueFact = Pick<Fact, 'due' | 'open' | 'bruto' | 'number' | 'subject' | 'platform'>

/** Returns the records with a due date, with their state and amount. If unpaid, the amount is what is owed. */
const addDueStates = <Item extends DueFact>(facts: Item[], today: string) =>
  facts.flatMap((fact) => {
    const estado = dueState(fact, today)
    return fact.due && estado ? { fact, due: fact.due, estado, cents: fact.open || fact.bruto } : []
  })

/** Returns what is due in the requested month, by day. A record without a due date is left out. */
export function dueAgenda(scope: Scope, facts: DueFact[]): AgendaData {
  const urgency = ({ estado }: { estado: string }) => MOST_URGENT_FIRST.indexOf(estado)
  const total = (some: Array<{ cents: number | null }>) => sumInUnits(some.map(({ cents }) => cents))
  const all = addDueStates(facts, scope.today).sort((a, b) => urgency(a) - urgency(b))
  const { items, month } = recordsOfMonth(
    scope,
    all,
    ({ due }) => due,
    (fecha, own) => ({
      fecha,
      estado: own[0]?.estado ?? 'futura',
      total: total(own),
      items: own.map(({ fact, estado, cents }) => ({
        codigo: fact.platform?.id ?? '',
        plataforma: fact.subject ?? '',
        numero: fact.number,
        importe: centsToUnits(cents),
        estado,
      })),
    }),
  )
  const having = (...states: string[]) => items.filter(({ estado }) => states.includes(estado))
  const byGroup = <Figure>(figure: (some: typeof items) => Figure) => ({
    vencido: figure(having('vencida')),
    a_vencer: figure(having('hoy', 'semana', 'futura')),
    pagado: figure(having('pagada')),
  })
  const sin_importe = byGroup((some) => some.filter(({ cents }) => cents === null).length)
  return { ...month, resumen: { ...byGroup(total), sin_importe } }
}

/** Returns the unpaid records that are due between 30 days ago and 90 days from now, earliest first. */
export function dueTimeline({ today }: Scope, facts: Fact[]): TimelineData {
  const [desde, hasta] = [addDays(today, -30), addDays(today, 90)]
  const unpaid = addDueStates(facts, today)
    .filter(({ due, estado }) => estado !== 'pagada' && desde <= due && due <= hasta)
    .sort((a, b) => a.due.localeCompare(b.due))
  const items = unpaid
    .slice(0, MAX_BARS)
    .map(({ fact: { record, number, subject, platform, store }, due, estado, cents }) => ({
      key: record.id,
      numero: number,
      etiqueta: subject ?? '',
      plataforma: store?.name ?? platform?.name ?? 'Sin sucursal',
      inicio: record.date,
      fin: due,
      dias: daysBetween(record.date, due),
      importe: centsToUnits(cents),
      estado,
    }))
  return { desde, hasta, hoy: today, items, hay_mas: items.length < unpaid.length, total: unpaid.length }
}
