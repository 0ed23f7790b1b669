import { isRecord } from '#base/values.ts'
import type { Session } from '../accounts.ts'
import { ACCOUNTS, type AccountId } from '../company/trade/accounts.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import type { Filters } from './pageOf.ts'
import { comparisonPeriod, type DayRange, parsePeriod } from './periods.ts'

/**
 * The fields of a record that the filters of a scope check. A record without a field passes the filter for that field:
 * an invoice has no platform, and passes a filter by platform. A record whose field is null does not pass.
 */
export type FilterableRecord = {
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
  /** The terminal of a sale or settlement, with its processor, store and card. */
  terminal?: FilterableRecord
}

export type Scope = {
  demo: Demo
  session: Session
  today: string
  /**
   * The filters as they were sent. Views read additional filters from here, such as `buscar`, `pagina`, `mes` or
   * `moneda`.
   */
  filters: Filters
  /** In this field and the next four, null means all. */
  company: string | null
  platform: string | null
  store: string | null
  card: string | null
  period: DayRange | null
  previous: DayRange | null
  dateKind: 'pago' | 'presentacion'
  /** Returns the day on which a record counts. For a settlement, `dateKind` decides which day that is. */
  dayOf(record: FilterableRecord): string | null
  /**
   * Whether a record passes the filters and the user may see it, whatever its date. For balances and expected payments.
   */
  matches(record: FilterableRecord): boolean
  /** Whether a record passes the filters and is in the period. */
  matchesInPeriod(record: FilterableRecord): boolean
  /** Returns the period to show in a response. For all time, it reaches from the first to the last of these records. */
  periodToShow(records: readonly FilterableRecord[]): DayRange
  /** Returns the same scope with another period: `view(scope.withPeriod(scope.previous))`. */
  withPeriod(period: DayRange | null): Scope
}

/** Returns a record's platform. For a terminal it is the processor, not the bank that receives the money. */
function platformOf({ platform, processor, provider, account }: FilterableRecord) {
  if (platform !== undefined) return platform
  const bank = typeof account === 'string' ? ACCOUNTS[account] : account
  return processor?.platform ?? provider?.id ?? (bank === null ? null : bank?.platform)
}

const passesFilter = (value: string | null | undefined, chosen: string | null, allowed?: string[] | null) =>
  value === undefined || ((!chosen || value === chosen) && (!allowed || allowed.includes(value ?? '')))

/**
 * Checks a record's store. A filter contains the store's id, but a user's access contains the store's number or group.
 */
const passesStoreFilter = ({ store }: FilterableRecord, chosen: string | null, allowed?: string[] | null) =>
  store === undefined ||
  (passesFilter(store?.id ?? null, chosen) &&
    (!allowed || allowed.some((name) => name === store?.number || name === store?.group)))

/**
 * Whether a record belongs to the whole company and to no store: a check, an order, a payment, a bank account, or a
 * bank movement.
 */
const isCompanyWide = ({ kind = '', cbu, account, processor }: FilterableRecord) =>
  ['check', 'order', 'payment', 'supplierPayment'].includes(kind) ||
  cbu !== undefined ||
  (isRecord(account) && !processor)

/**
 * Returns the company, period and filters of a request. The route, widget, export and chat script of a view all use it,
 * so that they show the same.
 */
export function scopeOf(demo: Demo, session: Session, filters: Filters = {}, defaultPeriod = '30d'): Scope {
  const today = demo.today()
  const access = session.user.access?.admin ? undefined : session.user.access
  const company = filters.sociedad || session.company
  if (company && !session.organization.companies.some(({ id }) => id === company)) {
    rejectRequest(404, 'No encontramos esa empresa.')
  }
  if (company && !passesFilter(company, null, access?.empresas)) rejectRequest(403, 'Tu acceso no incluye esa empresa.')
  const [platform, store, card] = [filters.plataforma || null, filters.comercio || null, filters.tarjeta || null]
  const dateKind = filters.tipo_fecha === 'presentacion' ? 'presentacion' : 'pago'

  const dayOf = ({ presented, payday, date }: FilterableRecord) =>
    (presented && dateKind === 'pago' ? payday : presented) ?? date ?? null
  const matches = (record: FilterableRecord): boolean =>
    passesFilter(record.company, company, access?.empresas) &&
    passesFilter(platformOf(record), platform, access?.plataformas) &&
    passesStoreFilter(record, store, access?.comercios) &&
    !(access?.comercios && isCompanyWide(record)) &&
    passesFilter(record.card, card) &&
    (!record.terminal || matches(record.terminal))

  function withPeriod(period: DayRange | null): Scope {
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
      withPeriod,
      previous: period && comparisonPeriod(period),
      matchesInPeriod: (record) => isInPeriod(dayOf(record)) && matches(record),
      periodToShow(records) {
        if (period) return period
        const days = records.flatMap((record) => dayOf(record) ?? []).sort()
        return { desde: days[0] ?? today, hasta: days.at(-1) ?? today }
      },
    }
  }
  return withPeriod(parsePeriod(filters, today, defaultPeriod))
}
