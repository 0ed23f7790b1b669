// What the datasets of the analytic workspaces have in common. Amounts are currency units, percentages plain numbers.
import type { Units } from '#locale/money.ts'

/** Never in cents. Null where the server has no figure, or the user may not see it. */
export type Figure = Units | null

/** A store, a card, a plan or a platform: `clave` is the value that filters by it. */
export type NamedGroup = { clave: string; nombre: string }

export type WorkspacePage<Row> = { filas: Row[]; pagina: number; total_paginas: number; total_filas: number }

export type WorkspaceAlert = {
  /** Unique within a list. */
  tipo: string
  /** `alerta` is serious; anything else is a warning. */
  tono: string
  titulo: string
  detalle: string
  importe?: Figure
  cantidad: number
  moneda?: string | null
}
