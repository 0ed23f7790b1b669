// The checks that a company received and issued, as its banks report them. Amounts are currency units, not cents.
import type { Units } from '#locale/money.ts'
import type { Figure, NamedGroup } from './analyticRecords.ts'
import type { AgendaData } from './treasuryRecords.ts'

type TextOrNull = string | null

/** A check. `platform` and `ext_id` identify it together. */
export type CheckRecord = {
  platform: string
  ext_id: string
  numero: TextOrNull
  /** The due date. */
  fecha: TextOrNull
  fecha_emision: TextOrNull
  plazo_dias: number | null
  /** Negative after the due date. */
  dias_para_vencer: number | null
  banco_nombre: string
  cuenta: TextOrNull
  banco_emisor: TextOrNull
  /** `CPD` is a post-dated check, `CC` an ordinary one. A bank may report other types. */
  tipo: TextOrNull
  direccion: 'recibido' | 'emitido' | null
  /** The check's state in the bank's own words. */
  estado_raw: string
  /** The meaning of `estado_raw`: `activo`, `pendiente`, `pagado`, `rechazado`, or something else. */
  estado_grupo: string
  conciliado: boolean
  emitido_a: TextOrNull
  emitido_a_doc: TextOrNull
  emisor: TextOrNull
  emisor_cuit: TextOrNull
  concepto: TextOrNull
  importe: Figure
}

export type CheckDetailRecord = Omit<CheckRecord, 'dias_para_vencer' | 'cuenta' | 'emisor'> & {
  emitido_a_doc_tipo: TextOrNull
  emisor_razon_social: TextOrNull
  emisor_cuenta: TextOrNull
  sucursal: TextOrNull
  emisor_cbu: TextOrNull
  cmc7: TextOrNull
  motivo_pago: TextOrNull
  fecha_deposito: TextOrNull
  fecha_conciliacion: TextOrNull
  fecha_ult_modificacion: TextOrNull
  sociedad: TextOrNull
  observaciones: TextOrNull
}

/** An alert about some checks. `severidad: 'bad'` is serious. Filtering by `filtro_estado` lists these checks. */
export type CheckAlert = { tipo: string; severidad: string; titulo: string; detalle: string; filtro_estado: string }

type CheckGroup = 'activos' | 'pendientes' | 'pagados' | 'rechazados'
type Counted = 'total' | 'recibidos' | 'emitidos' | 'cpd' | 'cc' | 'vencen_7d' | 'vencen_hoy' | 'vencidos_sin_pagar'

export type ChecksSummary = Record<`${CheckGroup | Counted}_n`, number> &
  Record<`${Exclude<CheckGroup, 'pagados'> | 'vencen_7d'}_importe`, Figure>

export type ChecksOfBank = NamedGroup &
  Record<CheckGroup | 'vencen_7d' | 'total' | 'pct_participacion', Figure> & { cantidad: number }

export type ChecksOfStatus = {
  clave: string
  grupo: string
  cantidad: number
  pct_participacion: Figure
  importe: Figure
}

export type ChecksOfMonth = Record<CheckGroup | 'total', Units> & { mes: string; cantidad: number }

export type ChecksWorkspaceData = {
  hoy: string
  /** The month of `agenda`. */
  mes_agenda: string
  resumen: ChecksSummary
  alertas: CheckAlert[]
  filas: CheckRecord[]
  pagina: number
  limite: number
  total_filas: number
  por_banco: ChecksOfBank[]
  por_estado: ChecksOfStatus[]
  /** By due month, the earliest first. */
  por_mes: ChecksOfMonth[]
  agenda: AgendaData
}
