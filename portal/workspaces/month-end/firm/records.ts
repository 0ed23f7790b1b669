import type { CloseArea } from '#core/api/closeRecords.ts'

export type SemaphoreLevel = 'ok' | 'atencion' | 'alerta'

/** A client of the firm. `actual` marks the company that the user is working in. */
export type ClientCompany = { org_id: string; nombre: string; pais: string; moneda: string; actual: boolean }

export type FirmClient = ClientCompany & {
  semaforo: SemaphoreLevel
  alertas: number
  atenciones: number
  porcentaje_cierre: number
  areas: Array<Pick<CloseArea, 'id' | 'titulo' | 'resumen' | 'estado'>>
  hallazgos?: Array<{ texto: string }>
}

/** An accountant with access to the company. `parent` is the accountant's own firm. */
export type ExternalAccountant = { username: string; nombre: string; parent: string }

export type FirmBoard = {
  resumen: {
    total: number
    al_dia: number
    con_alertas: number
    decisiones_pendientes: number
    promedio_cierre: number
  }
  clientes: FirmClient[]
  /** The external accountants of the active company. */
  contadores?: ExternalAccountant[]
}

export type ObligationState = 'faltante' | 'recibido' | 'en_proceso' | 'listo' | 'presentado' | 'no_aplica'

export type FilingObligation = {
  clave: string
  corto: string
  titulo: string
  dia_sugerido: number
  /** An `ObligationState`, or a value that this version does not know. */
  estado: string
  con_datos_en_brivok: boolean
}

export type ClientObligations = ClientCompany & {
  faltantes_doc: number
  completadas: number
  total: number
  /** The text that asks the client for missing documents. Empty if none are missing. */
  mensaje_reclamo?: string
  obligaciones: FilingObligation[]
}

export type FirmObligations = {
  resumen: { clientes_con_faltantes: number; total_completadas: number; total_obligaciones: number }
  clientes: ClientObligations[]
}

export type ObligationUpdate = { org_id: string; periodo: string; clave: string; estado: ObligationState }
