import type {
  AccountLedger,
  BooksSummary,
  FinancialStatements,
  JournalEntry,
  LedgerAccount,
  TrialBalance,
} from '#core/api/ledgerRecords.ts'

const sampleLedgerAccount = (
  id: string,
  codigo: string,
  nombre: string,
  more?: Partial<LedgerAccount>,
): LedgerAccount => ({
  id,
  codigo,
  nombre,
  tipo: 'activo',
  naturaleza: 'D',
  nivel: codigo.split('.').length,
  imputable: true,
  activa: true,
  monetaria: true,
  conMovimientos: true,
  ...more,
})

export const CASH = sampleLedgerAccount('caja', '1.1.01', 'Caja')
export const ACCOUNTS = [
  sampleLedgerAccount('grupo', '1.1', 'Caja y bancos', {
    imputable: false,
    conMovimientos: false,
    rubroEeff: 'Disponibilidades',
  }),
  CASH,
  sampleLedgerAccount('vieja', '1.1.02', 'Caja chica', { activa: false }),
  sampleLedgerAccount('ventas', '4.1.01', 'Ventas', { tipo: 'ingreso', naturaleza: 'A' }),
]

export const COMPANIES = [
  { id: 'sur', nombre: 'Sur S.A.' },
  { id: 'norte', nombre: 'Norte S.R.L.' },
]

const YEAR = { desde: '2025-01-01', hasta: '2025-12-31' }

export const SUMMARY: BooksSummary = {
  sociedad: { id: 'sur', nombre: 'Sur S.A.' },
  puede: { editar: true, cerrar: true },
  planVersion: 1,
  ejercicios: [{ ...YEAR, id: 'e', nombre: '2025', estado: 'abierto' }],
  periodos: [{ id: 'p', ejercicioId: 'e', mes: 3, anio: 2025, estado: 'abierto', asientos: 1, borradores: 2 }],
}

const sampleEntryLine = (lineNo: number, cuentaId: string, debeCentavos: number, haberCentavos: number) => ({
  lineNo,
  cuentaId,
  debeCentavos,
  haberCentavos,
  cuentaCodigo: '1.1.01',
  cuentaNombre: cuentaId,
  origenImporte: 'persona',
})

export const DRAFT: JournalEntry = {
  id: 'a1',
  fecha: '2025-03-10',
  glosa: 'Venta de mostrador',
  tipo: 'manual',
  estado: 'borrador',
  totalCentavos: 123_456,
  ejercicio: '2025',
  creadoPor: 'Ana',
  lineas: [sampleEntryLine(1, 'caja', 123_456, 0), sampleEntryLine(2, 'ventas', 0, 123_456)],
}
export const POSTED: JournalEntry = { ...DRAFT, numero: 7, estado: 'contabilizado', contabilizadoPor: 'Ana' }

export const LEDGER: AccountLedger = {
  cuenta: CASH,
  saldoInicialCentavos: 0,
  saldoFinalCentavos: 123_456,
  total: 1,
  pagina: 1,
  paginas: 1,
  totalDebeCentavos: 123_456,
  totalHaberCentavos: 0,
  filas: [{ ...DRAFT, asientoId: 'a1', numero: 7, debeCentavos: 123_456, haberCentavos: 0, saldoCentavos: 123_456 }],
}

/** A trial balance that does not balance. */
export const TRIAL_BALANCE: TrialBalance = {
  ...YEAR,
  cuadra: false,
  totalDebeCentavos: 123_456,
  totalHaberCentavos: 0,
  totalDeudorCentavos: 123_456,
  totalAcreedorCentavos: 0,
  filas: ACCOUNTS.slice(0, 2).map((one) => ({
    ...one,
    cuentaId: one.id,
    debeCentavos: 123_456,
    haberCentavos: 0,
    saldoDeudorCentavos: 123_456,
    saldoAcreedorCentavos: 0,
  })),
}

/** Financial statements with a loss and without liabilities. */
export const STATEMENTS: FinancialStatements = {
  ...YEAR,
  situacionPatrimonial: {
    activo: [{ cuentaId: 'caja', codigo: '1.1.01', nombre: 'Caja', saldoCentavos: 700_000 }],
    pasivo: [],
    patrimonioNeto: [{ cuentaId: 'capital', codigo: '3.1.01', nombre: 'Capital', saldoCentavos: 1_000_000 }],
    totalActivoCentavos: 700_000,
    totalPasivoCentavos: 0,
    totalPnCentavos: 1_000_000,
    cuadra: true,
    resultadoDelEjercicioCentavos: -300_000,
    totalPasivoYPatrimonioCentavos: 700_000,
    diferenciaCentavos: 0,
  },
  resultados: {
    ingresos: [],
    egresos: [{ cuentaId: 'fletes', codigo: '5.3.01', nombre: 'Fletes', saldoCentavos: 300_000 }],
    totalIngresosCentavos: 0,
    totalEgresosCentavos: 300_000,
    resultadoNetoCentavos: -300_000,
  },
}
