// The month-end close of one company. Findings have amounts in currency units, decisions in cents.
import type { Cents, Units } from '#locale/money.ts'

/** `alerta` blocks the close, `atencion` warns, and any other value is only informative. */
export type Severity = string

export type CloseFinding = { tono?: Severity; texto: string; importe?: Units | null; ruta?: string }

export type CloseArea = {
  id: string
  titulo: string
  resumen: string
  /** `ok` or `alerta`. Any other value means that the area should be reviewed. */
  estado: string
  ruta?: string
  items?: CloseFinding[]
}

export type CloseSummary = {
  listo_para_cerrar: boolean
  porcentaje_cierre?: number | null
  alertas: number
  atenciones: number
  informativos: number
  areas: CloseArea[]
}

/** `hallazgos` is used only if there is no `resumen_cierre`. */
export type CloseData = { resumen_cierre?: CloseSummary; hallazgos?: CloseFinding[] }

export type DecisionState = 'pendiente' | 'pospuesta' | 'resuelta'

export type ClosingDecision = {
  id: string
  estado: DecisionState
  severidad: Severity
  titulo: string
  detalle?: string
  area: string
  importeCentavos: Cents | null
  ruta?: string
}

export type ClosingDecisionList = { decisiones: ClosingDecision[]; resumen?: { porcentajeCierre?: number } }

export type DecisionAction = { accion: 'resolver' | 'reabrir' } | { accion: 'posponer'; dias: number }
