// What customers owe and suppliers are owed. Amounts are units of the currency named beside them.
import type { WorkspacePage } from './analyticRecords.ts'

export type AccountSide = 'clientes' | 'proveedores'
export type AgingKey = 'vigente' | 'd1_30' | 'd31_60' | 'd61_90' | 'd90_mas'
export type AccountStatus = 'todos' | 'con_saldo' | 'vencidos' | 'al_dia' | 'saldados'

/** One customer or supplier in one currency. For a supplier, `facturado` was ordered and `cobrado` was paid. */
export type CurrentAccountRow = {
  tipo: AccountSide
  id: string
  moneda: string
  nombre: string
  cuit: string | null
  facturado: number
  cobrado: number
  saldo: number
  vencido: number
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
  aging: Record<AgingKey, number>
  resumen: {
    saldo_total: number
    contrapartes_con_saldo: number
    comprobantes_pendientes: number
    vencido_total: number
    contrapartes_vencidas: number
    por_vencer_total: number
    cobrado_total: number
    facturado_total: number
  }
}

/** A customer's invoice or a supplier's purchase order, under the id that it has there. */
export type OpenDocument = {
  id: string
  tipo: string
  numero: string
  fecha: string
  vencimiento: string | null
  saldo: number
  dias_atraso: number
}

export type AccountMovement = {
  id: string
  fecha: string
  comprobante: string
  dias_atraso: number | null
  detalle: string
  debe: number
  haber: number
  saldo_acumulado: number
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
