// The holdings of investment accounts. An amount is null if the source did not report it.
import type { Cents } from '#locale/money.ts'

type Amount = Cents | null

export type PortfolioPosition = {
  id: string
  nombre: string
  clase: string | null
  cuenta: string
  cantidad: number | null
  /** The price of one unit, not in cents. */
  precio: number | null
  valor: Amount
  costo: Amount
  /** The value minus the cost. */
  resultado: Amount
  /** The position's share of the group's value, in per cent. */
  peso: number | null
  fecha: string
  origen: string
  moneda: string
}

/** The portfolio in one currency. */
export type PortfolioGroup = {
  moneda: string
  fecha: string | null
  posiciones: PortfolioPosition[]
  invertido: Amount
  efectivo: Amount
  rendimiento: Record<'aportes' | 'retiros' | 'inicio' | 'final' | 'ingresos' | 'gastos', Amount> & {
    /** The change in value, without deposits and withdrawals. */
    resultado: Amount
    motivo: string | null
  }
  evolucion: Array<{ fecha: string; invertido: Amount; efectivo: Amount }>
}

/** A past or expected collection from a holding (in `eventos`), or a movement of an account (in `movimientos`). */
export type PortfolioEntry = Record<'id' | 'fecha' | 'nombre' | 'cuenta' | 'tipo' | 'moneda' | 'estado', string> & {
  importe: Amount
}

export type PortfolioData = {
  /** The portfolio of all accounts together. */
  grupos: PortfolioGroup[]
  por_cuenta?: Record<string, PortfolioGroup[]>
  cuentas_disponibles?: string[]
  monedas_disponibles?: string[]
  eventos: PortfolioEntry[]
  movimientos: PortfolioEntry[]
  avisos: string[]
}
