// Types that the datasets of the analytic workspaces share. Amounts are in currency units; percentages are plain
// numbers (12.5 means 12.5 %).
import type { Units } from '#locale/money.ts'

/** An amount in currency units, or a percentage. Null if the server has no value or the user may not see it. */
export type Figure = Units | null

/** A store, a card, a plan or a platform by which figures are grouped. `clave` is the value to filter by. */
export type NamedGroup = { clave: string; nombre: string }

export type WorkspacePage<Row> = { filas: Row[]; pagina: number; total_paginas: number; total_filas: number }

export type WorkspaceAlert = {
  /** Unique within the list of alerts. */
  tipo: string
  /** `alerta` is serious; anything else is a warning. */
  tono: string
  titulo: string
  detalle: string
  importe?: Figure
  cantidad: number
  moneda?: string | null
}
