import { del, get, path, post, put, withQuery } from './call.ts'
import type { Fields, Id } from './commonRecords.ts'
import type {
  AccountLedger,
  BooksSummary,
  EntriesPage,
  FinancialStatements,
  JournalEntry,
  LedgerAccount,
  LedgerCompany,
  TrialBalance,
  YearEndClosing,
} from './ledgerRecords.ts'
import type { Query, RequestPath } from './path.ts'

/** The last four may be sent only while the account has no movements. */
type LedgerAccountForm = {
  id?: Id
  activa?: boolean
  nombre?: string
  rubroEeff?: string | null
  codigoExterno?: string | null
  monetaria?: boolean
  codigo?: string
  tipo?: string
  naturaleza?: string
  imputable?: boolean
}

export type EntryLine = { cuenta: Id; debeCentavos?: number; haberCentavos?: number; glosa?: string }
export type EntryForm = { fecha: string; glosa: string; lineas: EntryLine[] }
type FiscalYearForm = { desde: string; hasta: string; nombre?: string }

/** An endpoint below `/ledger`. */
const ledgerPath = (endpoint: RequestPath, query: Query = {}) =>
  withQuery((path`/ledger` + endpoint) as RequestPath, query)

const report =
  <Reply>(endpoint: RequestPath) =>
  (sociedad: string, filters: Query = {}) =>
    get<Reply>(ledgerPath(endpoint, { sociedad, ...filters }))

/** The accounting books. The first argument is the company whose books are meant. */
export const ledgerApi = {
  empresas: () => get<{ sociedades: LedgerCompany[] }>(ledgerPath(path`/companies`)),
  resumen: (sociedad: string) => get<BooksSummary>(ledgerPath(path`/resumen`, { sociedad })),

  plan: (sociedad: string) => get<{ cuentas: LedgerAccount[] }>(ledgerPath(path`/plan`, { sociedad })),
  adoptarPlan: (sociedad: string, plantilla?: string) => post(ledgerPath(path`/plan/adoptar`), { sociedad, plantilla }),
  guardarCuenta: (sociedad: string, cuenta: LedgerAccountForm) =>
    cuenta.id
      ? put(ledgerPath(path`/plan/cuentas/${cuenta.id}`), { sociedad, cuenta })
      : post(ledgerPath(path`/plan/cuentas`), { sociedad, cuenta }),
  borrarCuenta: (sociedad: string, id: Id) => del(ledgerPath(path`/plan/cuentas/${id}`, { sociedad })),

  crearEjercicio: (sociedad: string, year: FiscalYearForm) =>
    post(ledgerPath(path`/ejercicios`), { sociedad, ...year }),
  cerrarPeriodo: (sociedad: string, id: Id) => post(ledgerPath(path`/periodos/${id}/cerrar`, { sociedad }), {}),
  reabrirPeriodo: (sociedad: string, id: Id) => post(ledgerPath(path`/periodos/${id}/reabrir`, { sociedad }), {}),

  asientos: report<EntriesPage>(path`/asientos`),
  asiento: (sociedad: string, id: Id) => get<JournalEntry>(ledgerPath(path`/asientos/${id}`, { sociedad })),
  guardarAsiento: (sociedad: string, asiento: EntryForm, id?: Id) =>
    id
      ? put<{ id: Id }>(ledgerPath(path`/asientos/${id}`), { sociedad, asiento })
      : post<{ id: Id }>(ledgerPath(path`/asientos`), { sociedad, asiento }),
  descartarAsiento: (sociedad: string, id: Id) => del(ledgerPath(path`/asientos/${id}`, { sociedad })),
  contabilizar: (sociedad: string, id: Id) =>
    post<JournalEntry>(ledgerPath(path`/asientos/${id}/contabilizar`, { sociedad }), {}),
  anular: (sociedad: string, id: Id, data: Fields = {}) =>
    post<{ reversion: JournalEntry }>(ledgerPath(path`/asientos/${id}/anular`, { sociedad }), data),

  diario: report(path`/diario`),
  mayor: report<AccountLedger>(path`/mayor`),
  sumasSaldos: report<TrialBalance>(path`/sumas-saldos`),
  estadosContables: report<FinancialStatements>(path`/estados-contables`),

  cierres: (sociedad: string) => get<{ cierres: YearEndClosing[] }>(ledgerPath(path`/cierres`, { sociedad })),
  solicitarCierre: (sociedad: string, year: Id, cuentaResultado?: Id) =>
    post(ledgerPath(path`/ejercicios/${year}/solicitar-cierre`, { sociedad }), { sociedad, cuentaResultado }),
  aprobarCierre: (sociedad: string, id: Id, generarApertura = true) =>
    post(ledgerPath(path`/cierres/${id}/aprobar`, { sociedad }), { sociedad, generarApertura }),
  rechazarCierre: (sociedad: string, id: Id, motivo = '') =>
    post(ledgerPath(path`/cierres/${id}/rechazar`, { sociedad }), { sociedad, motivo }),
}
