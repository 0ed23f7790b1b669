import { isRecord } from '#base/values.ts'
import type { Session } from '../accounts.ts'
import { ACCOUNTS, type AccountId } from '../company/trade/accounts.ts'
import { type Demo, refuse } from '../demo.ts'
import type { Filters } from './pageOf.ts'
import { type DayRange, periodBefore, periodOf } from './periods.ts'

/**
 * What a scope reads of a record. A filter passes over records of a sort that has no such field, as a platform does
 * over invoices, and leaves out those in which the field is null.
 */
export type Scoped = {
  kind?: string
  company?: string
  date?: string | null
  presented?: string
  payday?: string
  store?: { id: string; number?: string; group?: string } | null
  platform?: string | null
  card?: string | null
  provider?: { id: string }
  account?: AccountId | { platform: string } | null
  /** Only a bank account has this field. */
  cbu?: string | null
  processor?: { platform: string }
  /** Says the processor, store and card of its sales and settlements. */
  terminal?: Scoped
}

export type Scope = {
  demo: Demo
  session: Session
  today: string
  /** As they came, for what only one view reads: `buscar`, `pagina`, `mes`, `moneda`. */
  filters: Filters
  /** Null is all, in each of the five. */
  company: string | null
  platform: string | null
  store: string | null
  card: string | null
  period: DayRange | null
  previous: DayRange | null
  dateKind: 'pago' | 'presentacion'
  /** The day on which a record counts: a settlement's payday or presentation, as asked; any other's date. */
  dayOf(record: Scoped): string | null
  /** Passes the filters and the user's access, whenever it happened: for balances, and for what is still to come. */
  matches(record: Scoped): boolean
  /** Is owned, and lies in the period. */
  matchesInPeriod(record: Scoped): boolean
  /** The period to name in an answer: for all time, from the first to the last day of these records. */
  spanOf(records: readonly Scoped[]): DayRange
  /** The same filters over other days: `view(scope.during(scope.previous))`. */
  during(period: DayRange | null): Scope
}

/** A terminal belongs to its processor and a bill to its provider, whichever bank their money goes through. */
function platformOf({ platform, processor, provider, account }: Scoped) {
  if (platform !== undefined) return platform
  const bank = typeof account === 'string' ? ACCOUNTS[account] : account
  return processor?.platform ?? provider?.id ?? (bank === null ? null : bank?.platform)
}

const passes = (value: string | null | undefined, chosen: string | null, allowed?: string[] | null) =>
  value === undefined || ((!chosen || value === chosen) && (!allowed || allowed.includes(value ?? '')))

/** A member's access names a store by its number or its group, and a filter by its id. */
const storePasses = ({ store }: Scoped, chosen: string | null, allowed?: string[] | null) =>
  store === undefined ||
  (passes(store?.id ?? null, chosen) &&
    (!allowed || allowed.some((name) => name === store?.number || name === store?.group)))

/**
 * No single store's: a check, an order, a bank account, or a line of its statement. Papers name their account by id, and
 * a terminal has a processor.
 */
const isOfWholeCompany = ({ kind, cbu, account, processor }: Scoped) =>
  kind === 'check' || kind === 'order' || cbu !== undefined || (isRecord(account) && !processor)

/** What a request is about. A view is a function of a scope, so that its route, widget, export and script agree. */
export function scopeOf(demo: Demo, session: Session, filters: Filters = {}, automaticPeriod = '30d'): Scope {
  const today = demo.today()
  const access = session.user.access?.admin ? undefined : session.user.access
  const company = filters.sociedad || session.company
  if (company && !session.organisation.companies.some(({ id }) => id === company)) {
    refuse(404, 'No encontramos esa empresa.')
  }
  if (company && !passes(company, null, access?.empresas)) refuse(403, 'Tu acceso no incluye esa empresa.')
  const [platform, store, card] = [filters.plataforma || null, filters.comercio || null, filters.tarjeta || null]
  const dateKind = filters.tipo_fecha === 'presentacion' ? 'presentacion' : 'pago'

  const dayOf = ({ presented, payday, date }: Scoped) =>
    (presented && dateKind === 'pago' ? payday : presented) ?? date ?? null
  const matches = (record: Scoped): boolean =>
    passes(record.company, company, access?.empresas) &&
    passes(platformOf(record), platform, access?.plataformas) &&
    storePasses(record, store, access?.comercios) &&
    !(access?.comercios && isOfWholeCompany(record)) &&
    passes(record.card, card) &&
    (!record.terminal || matches(record.terminal))

  function during(period: DayRange | null): Scope {
    const isInPeriod = (day: string | null) => !period || (day !== null && period.desde <= day && day <= period.hasta)
    return {
      demo,
      session,
      today,
      filters,
      company,
      platform,
      store,
      card,
      period,
      dateKind,
      dayOf,
      matches,
      during,
      previous: period && periodBefore(period),
      matchesInPeriod: (record) => isInPeriod(dayOf(record)) && matches(record),
      spanOf(records) {
        if (period) return period
        const days = records.flatMap((record) => dayOf(record) ?? []).sort()
        return { desde: days[0] ?? today, hasta: days.at(-1) ?? today }
      },
    }
  }
  return during(periodOf(filters, today, automaticPeriod))
}
