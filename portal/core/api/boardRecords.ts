import type { Fields, Id } from './commonRecords.ts'

export type WidgetRecord = {
  id: string
  titulo: string
  tipo: string
  ancho: 1 | 2 | 3
  posicion: number
  pestana?: string
  seccion_id: string
  personal?: boolean
  datos?: unknown
  fuente?: unknown
}

export type SectionRecord = {
  id: string
  titulo: string
  resumen?: string
  icono?: string
  widgets: WidgetRecord[]
  filtros?: unknown
  /** Drawn by the assistant in a chat and not pinned to the board yet. */
  canvas?: boolean
}

export type NewOutput = { nombre: string; destino: Id; filtro: Fields & { widget: string } }

export type NewAlert = {
  nombre: string
  condicion: { widget: string; cuando: string; valor?: number }
  canales: Id[]
}

export type NewReport = {
  nombre: string
  seccion: string
  archivo: string
  frecuencia: string
  /** Left out for a daily report. */
  dia?: number
  hora: string
  canales: Id[]
}

/** A state of null clears the mark. */
export type RecordMark = { plataforma: string; entidad: string; ext_id: string; estado: 'pagada' | null }
