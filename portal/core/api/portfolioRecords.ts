// The holdings of investment accounts. Amounts are integer cents, and null where the source gave none.

type Cents = number | null

export type PortfolioPosition = {
  id: string
  nombre: string
  clase: string | null
  cuenta: string
  cantidad: number | null
  /** Of one unit, as a plain number. */
  precio: number | null
  valor: Cents
  costo: Cents
  /** Value less cost. */
  resultado: Cents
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
  invertido: Cents
  efectivo: Cents
  rendimiento: Record<'aportes' | 'retiros' | 'inicio' | 'final' | 'ingresos' | 'gastos', Cents> & {
    /** The change of value, without what was paid in and taken out. */
    resultado: Cents
    motivo: string | null
  }
  evolucion: Array<{ fecha: string; invertido: Cents; efectivo: Cents }>
}

/** A collection, or a movement of an account. */
export type PortfolioEntry = Record<'id' | 'fecha' | 'nombre' | 'cuenta' | 'tipo' | 'moneda' | 'estado', string> & {
  importe: Cents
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
