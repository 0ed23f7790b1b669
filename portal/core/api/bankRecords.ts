// The bank report. Amounts are integer cents. Null means that the bank did not report the value, never 0.
import type { Cents } from '#locale/money.ts'

/**
 * Filters of the bank report. A missing or empty value does not filter. Without dates the server chooses the period.
 */
export type BankParameters = Partial<
  Record<'banco' | 'cuenta' | 'moneda' | 'desde' | 'hasta' | 'buscar' | 'sociedad', string>
>

export type BalanceStamp = { actualizadoEn?: string | null; fechaSaldo?: string | null }

/** Credits and debits of a period, both positive. */
type BankFlow = { moneda: string; ingresos: Cents; egresos: Cents }

export type BankAccount = BalanceStamp &
  BankFlow & {
    key: string
    banco: string
    plataforma: string
    empresa?: string | null
    cuenta: string
    numeroCuenta?: string | null
    alias?: string | null
    cbu?: string | null
    saldo: Cents | null
    movimientos: number
    conectado: boolean
  }

export type BankCurrencyTotals = BalanceStamp &
  BankFlow & {
    /**
     * The sum of all balances. If the balance of an account is unknown, this is null and `saldoParcial` has the sum of
     * the other balances.
     */
    saldo: Cents | null
    saldoParcial: Cents | null
    cuentasConSaldo: number | null
    cuentas: number
    sinImporte: number
  }

export type BankInstitution = { plataforma: string; nombre: string }

/** A bank movement. It has no id, and two movements may be equal in every field. */
export type BankMovement = {
  fecha: string
  banco: string
  cuenta: string
  moneda: string
  empresa?: string | null
  descripcion: string
  referencia?: string | null
  /** Positive for a credit, negative for a debit. */
  importe: Cents | null
  saldo: Cents | null
}

export type BankDayFlow = BankFlow & { fecha: string }

/** Taxes or charges of one kind. The currency is the requested one, or by default that of the first `totales`. */
export type BankChargeLine = { codigo: string; nombre: string; grupo: string; cantidad: number; importe: Cents }

export type BanksData = {
  periodo: { desde: string; hasta: string }
  cuentas: BankAccount[]
  totales: BankCurrencyTotals[]
  bancos: BankInstitution[]
  /** One page of movements, newest first. `cantidad` counts those of all pages. */
  movimientos: BankMovement[]
  cantidad: number
  pagina: number
  paginas: number
  dias: BankDayFlow[]
  impuestos?: BankChargeLine[]
  puedeExportar: boolean
}
