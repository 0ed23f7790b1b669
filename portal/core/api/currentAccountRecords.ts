// Current accounts of customers and suppliers. Amounts are in units of the currency that is named beside them.
import type { Units } from '#locale/money.ts'
import type { WorkspacePage } from './analyticRecords.ts'

export type AccountSide = 'clientes' | 'proveedores'
export type AgingKey = 'vigente' | 'd1_30' | 'd31_60' | 'd61_90' | 'd90_mas'
export type AccountStatus = 'todos' | 'con_saldo' | 'vencidos' | 'al_dia' | 'saldados'

/**
 * The current account of one customer or supplier in one currency. For a supplier, `facturado` is what was ordered and
 * `cobrado` what was paid.
 */
export type CurrentAccountRow = {
  tipo: AccountSide
  id: string
  moneda: string
  nombre: string
  cuit: string | null
  facturado: Units
  cobrado: Units
  saldo: Units
  vencido: Units
  tramo: string | null
  pendientes: number
  comprobantes: number
  ultimo_movimiento: string | null
}

export type CurrentAccountsWorkspaceData = WorkspacePage<CurrentAccountRow> & {
  tipo: AccountSide
  moneda_activa: string
  monedas: string[]
  hoy: string
  aging: Record<AgingKey, Units>
  resumen: {
    saldo_total: Units
    contrapartes_con_saldo: number
    comprobantes_pendientes: number
    vencido_total: Units
    contrapartes_vencidas: number
    por_vencer_total: Units
    cobrado_total: Units
    facturado_total: Units
  }
}

/** A document with a balance. `id` is that of the customer's invoice or of the supplier's purchase order. */
export type OpenDocument = {
  id: string
  tipo: string
  numero: string
  fecha: string
  vencimiento: string | null
  saldo: Units
  dias_atraso: number
}

export type AccountMovement = {
  id: string
  fecha: string
  comprobante: string
  dias_atraso: number | null
  detalle: string
  debe: Units
  haber: Units
  saldo_acumulado: Units
}

export type AccountStatement = {
  contraparte: Pick<CurrentAccountRow, 'nombre' | 'cuit' | 'saldo' | 'vencido' | 'moneda'> & {
    email: string | null
    telefono: string | null
  }
  abiertos: OpenDocument[]
  movimientos: AccountMovement[]
  puede_registrar: boolean
}
