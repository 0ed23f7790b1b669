import { asText } from '#base/values.ts'
import type { BookPeriod } from '#core/api/ledgerRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { isValidDay, monthOf } from '#locale/calendar.ts'
import { type Company, companyOf } from '../../company/company.ts'
import type { Entry } from '../../company/journal/records.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../../demo.ts'
import { findById, parseBody } from '../../routes/requestValues.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { scopeOf } from '../../routes/scopeOf.ts'

export type Year = BookPeriod & { id: string; name: string; closed: boolean; opening?: Entry }

export type Closing = {
  id: string
  year: Year
  state: 'pendiente' | 'aprobado' | 'rechazado'
  askedBy: { username: string; name: string }
}

type StoredBooks = { years: Year[]; closings: Closing[]; accountsAdded: number }

/** Returns a fiscal year for each calendar year with entries. The first one begins in the month of the first entry. */
function sampleYears({ journal, seededOn }: Company, owner: string): Year[] {
  const days = journal.entries.filter(({ company }) => company === owner).map(({ date }) => date)
  const byYear = Map.groupBy(days.length ? [...days, seededOn].sort() : [], (day) => day.slice(0, 4))
  return [...byYear].map(([name, [firstDay = '']], index) => {
    const month = index ? `${name}-01` : monthOf(firstDay)
    return { id: `ej-${month}`, name, desde: `${month}-01`, hasta: `${name}-12-31`, closed: false }
  })
}

const storedBooksOf = statePerOwner((_: Company) => new Map<string, StoredBooks>())

/** Returns the legal companies whose books the user may see. */
export function visibleCompanies(demo: Demo, c: DemoContext) {
  const session = requirePermission(c.var.session, 'ver_contabilidad')
  const all = scopeOf(demo, { ...session, company: null })
  return session.organization.companies.filter(({ id }) => all.matches({ company: id }))
}

/** Returns the books of one legal company. By default, the request's query contains its id. */
export function requestedBooks(demo: Demo, c: DemoContext, id: unknown = c.req.query('sociedad')) {
  const legal = findById(visibleCompanies(demo, c), id, 'esa empresa')
  const { organization, user } = c.var.session
  const [company, owner] = [companyOf(organization, demo), legal.id]
  const stored = storedBooksOf(company, demo).get(owner) ?? {
    years: sampleYears(company, owner),
    closings: [],
    accountsAdded: 0,
  }
  storedBooksOf(company, demo).set(owner, stored)
  const { journal } = company
  const chart = journal.chart.filter((account) => account.company === owner)
  const entries = journal.entries.filter((entry) => entry.company === owner)
  return { company, journal, legal, owner, user, stored, chart, entries, today: demo.today() }
}

export type Books = ReturnType<typeof requestedBooks>

/** Returns the books and the body for a write. The legal company is in the query or in the body. */
export async function parseBooksRequest(demo: Demo, c: DemoContext, permission: Permission) {
  requirePermission(c.var.session, permission)
  const body = await parseBody(c)
  return { books: requestedBooks(demo, c, c.req.query('sociedad') ?? body.sociedad), body }
}

export const isDayInPeriod = ({ desde, hasta }: BookPeriod, day: string) => desde <= day && day <= hasta

export const fiscalYearOn = ({ stored }: Books, day: string) => stored.years.find((year) => isDayInPeriod(year, day))

/** Returns the period of a request. A missing start or end comes from `fallback`. */
export function parseBookPeriod(sent: Record<string, unknown>, fallback: BookPeriod): BookPeriod {
  const period = { desde: asText(sent.desde) || fallback.desde, hasta: asText(sent.hasta) || fallback.hasta }
  if (!isValidDay(period.desde) || !isValidDay(period.hasta)) rejectRequest(400, 'El período no es válido.')
  if (period.desde > period.hasta) rejectRequest(400, 'La fecha «Desde» no puede ser posterior a «Hasta».')
  return period
}

export const ALL_TIME = { desde: '1900-01-01', hasta: '2999-12-31' }

/** Returns the posted entries of a period. Includes voided entries and the entries that reverse them. */
export const postedEntriesIn = ({ entries }: Books, period: BookPeriod) =>
  entries.filter(({ state, date }) => state !== 'borrador' && isDayInPeriod(period, date))
