// One answer carries both measures: its totals are `Cents`, for `formatCents`; every row is in `Units`, for `formatMoney`.
import type { Cents, Units } from '#locale/money.ts'

type SettlementTotalsInCents = {
  total: number
  conciliadas: number
  /** Those whose payday has passed without a credit. */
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

/** `descripcion` is the bank's line, which whoever pays can write. */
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
  /** Without movements there is no bank data for the period. */
  banco?: { movimientos?: number }
  ventas: { liquidaciones_revisadas: number; con_diferencia: number }
  liquidaciones: SettlementTotalsInCents
  detalle: DetailRowsInUnits
  /** Movements that cancel each other. */
  neto0: number
  /** Invoices paid by direct debit. */
  facturas_pagadas: number
}

export type MatchItem = { etiqueta: string; fecha?: string | null; importe?: Units | null }
export type MatchAction = 'confirmar' | 'rechazar' | 'deshacer'

export type SettlementMatch = {
  id: string
  fecha: string
  tipo: 'liquidacion_banco' | 'factura_debito' | 'neto0' | (string & {})
  importe: Units
  /** `auto` is proposed and undecided. */
  estado: 'auto' | 'confirmado' | 'rechazado'
  /** `media` asks for a person's look. */
  confianza: string
  regla: string
  /** From side A to side B. */
  dias?: number | null
  lados_a: MatchItem[]
  lados_b: MatchItem[]
}

export type Reconciler = {
  id: string
  nombre: string
  /** In any other state it proposes, and the user confirms. */
  estado: 'aprobado' | 'pausado' | (string & {})
  lector_a: string
  lector_b: string
  ultimo_error?: string | null
  corridas: number
  fallas: number
  version: number | string
}

/** `lectores` names the sources that they read, by reader id. */
export type Reconcilers = { conciliadores: Reconciler[]; lectores?: Record<string, string> | null }
