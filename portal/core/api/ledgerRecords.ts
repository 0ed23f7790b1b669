// What the ledger service answers. Every amount is in cents of Argentine pesos.

export type LedgerCompany = { id: string; nombre: string }
export type BookPeriod = { desde: string; hasta: string }
type Paged = { total: number; pagina: number; paginas: number }
type Sides = { debeCentavos: number; haberCentavos: number }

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
  resultadoNetoCentavos: number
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
  /** The side of its usual balance: debit or credit. */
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
  /** Given on posting. */
  numero?: number | null
  fecha: string
  glosa: string
  tipo: 'automatico' | 'manual' | 'apertura' | 'cierre' | 'ajuste_inflacion' | 'reversion'
  estado: 'borrador' | 'contabilizado' | 'anulado'
  totalCentavos: number
}

export type EntriesPage = Paged & { items: EntrySummary[] }

export type JournalLine = Sides & {
  lineNo: number
  cuentaId: string
  cuentaCodigo: string
  cuentaNombre: string
  glosa?: string | null
  /** `persona` for a typed amount; anything else came from a document. */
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

export type LedgerMovement = Sides & {
  asientoId: string
  fecha: string
  numero: number
  ejercicio: string
  glosa: string
  saldoCentavos: number
}

/** Its totals cover the whole period, whichever page it holds. */
export type AccountLedger = Paged & {
  cuenta: Pick<LedgerAccount, 'codigo' | 'nombre' | 'naturaleza'>
  saldoInicialCentavos: number
  totalDebeCentavos: number
  totalHaberCentavos: number
  saldoFinalCentavos: number
  filas: LedgerMovement[]
}

export type TrialBalanceRow = Sides &
  Pick<LedgerAccount, 'codigo' | 'nombre' | 'nivel' | 'imputable'> & {
    cuentaId: string
    saldoDeudorCentavos: number
    saldoAcreedorCentavos: number
  }

export type TrialBalance = BookPeriod & {
  cuadra: boolean
  filas: TrialBalanceRow[]
  totalDebeCentavos: number
  totalHaberCentavos: number
  totalDeudorCentavos: number
  totalAcreedorCentavos: number
}

export type StatementLine = { cuentaId: string; codigo: string; nombre: string; saldoCentavos: number }

export type FinancialStatements = BookPeriod & {
  situacionPatrimonial: {
    activo: StatementLine[]
    pasivo: StatementLine[]
    patrimonioNeto: StatementLine[]
    totalActivoCentavos: number
    totalPasivoCentavos: number
    totalPnCentavos: number
    resultadoDelEjercicioCentavos: number
    totalPasivoYPatrimonioCentavos: number
    cuadra: boolean
    diferenciaCentavos: number
  }
  resultados: {
    ingresos: StatementLine[]
    egresos: StatementLine[]
    totalIngresosCentavos: number
    totalEgresosCentavos: number
    resultadoNetoCentavos: number
  }
}
