import type { RunEntry } from '#core/api/bankAccountingRecords.ts'
import { addMonths, monthOf, monthRange } from '#locale/calendar.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { type Company, companyOf } from '../../company/company.ts'
import type { BankAccount } from '../../company/money/records.ts'
import type { AccountId } from '../../company/trade/accounts.ts'
import { rejectRequest } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'

/** The only legal company that keeps books, and the one whose sales are compared. */
const OWNER = 'insumos'

/** The initial state of a run: certified, with approved rules, or with its last weeks not compared yet. */
type Start = 'certified' | 'approved' | 'behind'

export type Run = {
  entry: RunEntry & { desde: string; hasta: string }
  company: string
  /** Undefined for a run of sales. */
  account?: BankAccount
  /** −1 if the run shows the amounts of the books with the opposite sign, so that incoming money is negative there. */
  sign: 1 | -1
  start?: Start
}

/** `from` and `to` are months, counted back from today. */
type Plan = { of: AccountId | 'ventas'; from: number; to: number; sign?: -1; start?: Start }

const PLANS: Plan[] = [
  { of: 'galicia', from: 11, to: 0 },
  { of: 'santander', from: 1, to: 0, start: 'behind' },
  { of: 'bbva', from: 2, to: 0, sign: -1, start: 'approved' },
  { of: 'bbva', from: 5, to: 3, sign: -1, start: 'approved' },
  { of: 'galicia', from: 17, to: 12, start: 'certified' },
  { of: 'macro', from: 0, to: 0 },
  { of: 'ventas', from: 2, to: 0 },
]

const SALES = {
  nombre_asociacion: 'Ventas facturadas en pesos',
  origen_banco: 'Cobranzas',
  origen_empresa: 'Facturación',
}

function createRun({ money, seededOn }: Company, { of, from, to, sign, start }: Plan): Run {
  const month = (ago: number) => addMonths(monthOf(seededOn), -ago)
  const [{ desde }, { hasta }] = [monthRange(month(from)), monthRange(month(to))]
  const account = money.accounts.find(({ id }) => id === of)
  const names = account
    ? {
        nombre_asociacion: `${account.bank} · ${account.name}`,
        origen_banco: account.bank,
        origen_empresa: 'Libro mayor',
      }
    : SALES
  return {
    entry: {
      id: `${of}-${month(from)}`,
      asociacion: of,
      nombre: formatDateRange(desde, hasta),
      ...names,
      desde,
      hasta,
    },
    company: account?.company ?? OWNER,
    account,
    sign: sign ?? 1,
    start,
  }
}

/** Returns the runs that the user may see, starting with the one that needs the most work. */
export function runsOf({ demo, session, matches }: Scope): Run[] {
  if (!session.organization.sample) return []
  const company = companyOf(session.organization, demo)
  return PLANS.map((plan) => createRun(company, plan))
    .filter(({ account, entry }) => account || entry.asociacion === 'ventas')
    .filter(({ company, account }) => matches({ company, account }))
}

export const findRun = (runs: Run[], id: unknown) =>
  runs.find(({ entry }) => entry.id === id) ?? rejectRequest(404, 'No encontramos esa conciliación.')

/** Returns the id of the reconciler of a bank account or, with `ventas`, of the sales. */
export const reconcilerIdOf = (accountId: string) => `conciliador-${accountId}`
export const typeOfRun = ({ account }: Run) => (account ? 'banco' : 'ventas')
export const isInRun = ({ entry }: Run, day: string) => entry.desde <= day && day <= entry.hasta
