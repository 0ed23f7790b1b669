// The bank report. Amounts are integer cents; null is what the bank did not report, and never means 0.
import type { Cents } from '#locale/money.ts'

/** An absent or empty value filters nothing. Without dates the server chooses the period. */
export type BankParameters = Partial<
  Record<'banco' | 'cuenta' | 'moneda' | 'desde' | 'hasta' | 'buscar' | 'sociedad', string>
>

export type BalanceStamp = { actualizadoEn?: string | null; fechaSaldo?: string | null }

/** Credits and debits of the period, both above 0. */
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
    /** Null while an account lacks its balance; `saldoParcial` then adds up the others. */
    saldo: Cents | null
    saldoParcial: Cents | null
    cuentasConSaldo: number | null
    cuentas: number
    sinImporte: number
  }

export type BankInstitution = { plataforma: string; nombre: string }

/** It has no id, and two of them may be equal in every field. */
export type BankMovement = {
  fecha: string
  banco: string
  cuenta: string
  moneda: string
  empresa?: string | null
  descripcion: string
  referencia?: string | null
  /** Above 0 a credit. */
  importe: Cents | null
  saldo: Cents | null
}

export type BankDayFlow = BankFlow & { fecha: string }

/** In the currency that was asked for, else in the region's. */
export type BankChargeLine = { codigo: string; nombre: string; grupo: string; cantidad: number; importe: Cents }

export type BanksData = {
  periodo: { desde: string; hasta: string }
  cuentas: BankAccount[]
  totales: BankCurrencyTotals[]
  bancos: BankInstitution[]
  /** One page, newest first; `cantidad` counts those of all pages. */
  movimientos: BankMovement[]
  cantidad: number
  pagina: number
  paginas: number
  dias: BankDayFlow[]
  impuestos?: BankChargeLine[]
  puedeExportar: boolean
}
