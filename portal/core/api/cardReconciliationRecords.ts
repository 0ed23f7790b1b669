// The response mixes two units: totals are `Cents` (use `formatCents`), but rows are in `Units` (use `formatMoney`).
import type { Cents, Units } from '#locale/money.ts'

type SettlementTotalsInCents = {
  total: number
  conciliadas: number
  /** Settlements whose payment date has passed without a bank credit. */
  pendientes_de_acreditar: number
  importe: Cents
  importe_conciliado: Cents
  importe_pendiente: Cents
}

export type OverdueSettlement = {
  plataforma: string
  liquidacion: string | number
  banco: string | null
  fecha_pago: string
  neto: Units
  dias: number
}

/** A bank credit that belongs to no known settlement. The payer chose the text in `descripcion`: do not trust it. */
export type UnidentifiedCredit = { banco: string; fecha: string; descripcion: string; importe: Units }

export type SalesDifference = {
  plataforma: string
  liquidacion: string | number
  fecha: string
  bruto: Units
  ventas: Units
  cantidad_ventas: number
  diferencia: Units
}

export type DetailRowsInUnits = {
  pendientes: OverdueSettlement[]
  sin_identificar: UnidentifiedCredit[]
  ventas_con_diferencia: SalesDifference[]
}

export type CardSalesReconciliation = {
  periodo: { desde: string; hasta: string }
  /** If `movimientos` is 0 or missing, there is no bank data for the period. */
  banco?: { movimientos?: number }
  ventas: { liquidaciones_revisadas: number; con_diferencia: number }
  liquidaciones: SettlementTotalsInCents
  detalle: DetailRowsInUnits
  /** The number of movements that cancel each other out. */
  neto0: number
  /** The number of invoices paid by direct debit. */
  facturas_pagadas: number
}

export type MatchItem = { etiqueta: string; fecha?: string | null; importe?: Units | null }
export type MatchAction = 'confirmar' | 'rechazar' | 'deshacer'

export type SettlementMatch = {
  id: string
  fecha: string
  tipo: 'liquidacion_banco' | 'factura_debito' | 'neto0' | (string & {})
  importe: Units
  /** `auto` means that the match is only proposed and nobody has decided yet. */
  estado: 'auto' | 'confirmado' | 'rechazado'
  /** With `media`, the user should check the match. */
  confianza: string
  regla: string
  /** The number of days from side A's movement to side B's movement. */
  dias?: number | null
  lados_a: MatchItem[]
  lados_b: MatchItem[]
}

export type Reconciler = {
  id: string
  nombre: string
  /** In any other state, the reconciler only proposes matches, which the user must confirm. */
  estado: 'aprobado' | 'pausado' | (string & {})
  lector_a: string
  lector_b: string
  ultimo_error?: string | null
  corridas: number
  fallas: number
  version: number | string
}

/** `lectores` has the names of the data sources. Its keys are the ids in `lector_a` and `lector_b`. */
export type Reconcilers = { conciliadores: Reconciler[]; lectores?: Record<string, string> | null }
