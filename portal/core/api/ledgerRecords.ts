// Records of the accounting books. Every amount is in cents of Argentine pesos.
import type { Cents } from '#locale/money.ts'

export type LedgerCompany = { id: string; nombre: string }
export type BookPeriod = { desde: string; hasta: string }
type Paged = { total: number; pagina: number; paginas: number }
type DebitAndCredit = { debeCentavos: Cents; haberCentavos: Cents }

export type FiscalYear = BookPeriod & { id: string; nombre: string; estado: string }

export type LedgerPeriod = {
  id: string
  ejercicioId: string
  mes: number
  anio: number
  estado: 'abierto' | 'cerrado' | 'bloqueado'
  asientos: number
  borradores: number
}

export type BooksSummary = {
  sociedad: LedgerCompany
  puede: { editar: boolean; cerrar: boolean }
  /** 0 while the company has no chart of accounts. */
  planVersion: number
  ejercicios: FiscalYear[]
  periodos: LedgerPeriod[]
}

export type YearEndClosing = {
  id: string
  ejercicioId: string
  ejercicioNombre: string
  estado: string
  resultadoNetoCentavos: Cents
  solicitadoPor: string
  cuentaResultadoCodigo: string
  cuentaResultadoNombre: string
}

export type AccountType = 'activo' | 'pasivo' | 'pn' | 'ingreso' | 'egreso'

export type LedgerAccount = {
  id: string
  codigo: string
  nombre: string
  tipo: AccountType
  /** The side of the account's usual balance: `D` for debit, `A` for credit. */
  naturaleza: 'D' | 'A'
  nivel: number
  /** False for an account that only groups others. */
  imputable: boolean
  activa: boolean
  monetaria: boolean
  rubroEeff?: string | null
  codigoExterno?: string | null
  conMovimientos: boolean
}

export type EntrySummary = {
  id: string
  /** Assigned when the entry is posted. */
  numero?: number | null
  fecha: string
  glosa: string
  tipo: 'automatico' | 'manual' | 'apertura' | 'cierre' | 'ajuste_inflacion' | 'reversion'
  estado: 'borrador' | 'contabilizado' | 'anulado'
  totalCentavos: Cents
}

export type EntriesPage = Paged & { items: EntrySummary[] }

export type JournalLine = DebitAndCredit & {
  lineNo: number
  cuentaId: string
  cuentaCodigo: string
  cuentaNombre: string
  glosa?: string | null
  /** `persona` if a user typed the amount. Any other value means that it came from a document. */
  origenImporte: string
}

export type JournalEntry = EntrySummary & {
  ejercicio: string
  lineas: JournalLine[]
  creadoPor: string
  contabilizadoPor?: string | null
  reversadoPor?: string | null
  reversaDe?: string | null
}

export type LedgerMovement = DebitAndCredit & {
  asientoId: string
  fecha: string
  numero: number
  ejercicio: string
  glosa: string
  saldoCentavos: Cents
}

/** One page of an account's movements. The totals cover the whole period, not only this page. */
export type AccountLedger = Paged & {
  cuenta: Pick<LedgerAccount, 'codigo' | 'nombre' | 'naturaleza'>
  saldoInicialCentavos: Cents
  totalDebeCentavos: Cents
  totalHaberCentavos: Cents
  saldoFinalCentavos: Cents
  filas: LedgerMovement[]
}

export type TrialBalanceRow = DebitAndCredit &
  Pick<LedgerAccount, 'codigo' | 'nombre' | 'nivel' | 'imputable'> & {
    cuentaId: string
    saldoDeudorCentavos: Cents
    saldoAcreedorCentavos: Cents
  }

export type TrialBalance = BookPeriod & {
  cuadra: boolean
  filas: TrialBalanceRow[]
  totalDebeCentavos: Cents
  totalHaberCentavos: Cents
  totalDeudorCentavos: Cents
  totalAcreedorCentavos: Cents
}

export type StatementLine = { cuentaId: string; codigo: string; nombre: string; saldoCentavos: Cents }

export type FinancialStatements = BookPeriod & {
  situacionPatrimonial: {
    activo: StatementLine[]
    pasivo: StatementLine[]
    patrimonioNeto: StatementLine[]
    totalActivoCentavos: Cents
    totalPasivoCentavos: Cents
    totalPnCentavos: Cents
    resultadoDelEjercicioCentavos: Cents
    totalPasivoYPatrimonioCentavos: Cents
    cuadra: boolean
    diferenciaCentavos: Cents
  }
  resultados: {
    ingresos: StatementLine[]
    egresos: StatementLine[]
    totalIngresosCentavos: Cents
    totalEgresosCentavos: Cents
    resultadoNetoCentavos: Cents
  }
}
