// The month-end close of one company. Findings carry currency units, decisions cents.
import type { Cents, Units } from '#locale/money.ts'

/** `alerta` blocks the close, `atencion` warns, and any other word only informs. */
export type Severity = string

export type CloseFinding = { tono?: Severity; texto: string; importe?: Units | null; ruta?: string }

export type CloseArea = {
  id: string
  titulo: string
  resumen: string
  /** `ok`, `alerta`, or any other word for an area that is to be reviewed. */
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

/** The loose findings count only where there is no summary. */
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
