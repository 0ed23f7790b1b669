// The holdings of investment accounts. An amount is null where the source gave none.
import type { Cents } from '#locale/money.ts'

type Amount = Cents | null

export type PortfolioPosition = {
  id: string
  nombre: string
  clase: string | null
  cuenta: string
  cantidad: number | null
  /** Of one unit, as a plain number. */
  precio: number | null
  valor: Amount
  costo: Amount
  /** Value less cost. */
  resultado: Amount
  /** Its share of the group's value, in per cent. */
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
    /** The change of value, without what was paid in and taken out. */
    resultado: Amount
    motivo: string | null
  }
  evolucion: Array<{ fecha: string; invertido: Amount; efectivo: Amount }>
}

/** A collection, or a movement of an account. */
export type PortfolioEntry = Record<'id' | 'fecha' | 'nombre' | 'cuenta' | 'tipo' | 'moneda' | 'estado', string> & {
  importe: Amount
}

export type PortfolioData = {
  /** Of all accounts together. */
  grupos: PortfolioGroup[]
  por_cuenta?: Record<string, PortfolioGroup[]>
  cuentas_disponibles?: string[]
  monedas_disponibles?: string[]
  eventos: PortfolioEntry[]
  movimientos: PortfolioEntry[]
  avisos: string[]
}
