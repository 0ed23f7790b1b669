type TaskState = 'en_curso' | 'lista' | 'fallida' | 'cancelada'

export type ActiveTask = { tarea: string; conv: string; estado: TaskState; etiqueta: string; finished_at?: number }

export type Task = {
  estado: TaskState
  tipo?: 'general' | 'explorar'
  objetivo?: string
  empezada?: number
  desde?: number
  terminada?: number
  /** The conversation in which the task does its work. */
  hijo?: string | null
  error?: string | null
}

export type ApprovalDecision = 'una_vez' | 'siempre' | 'denegar'

export type Approval = {
  id: string
  estado: 'pendiente' | 'ejecutando' | 'ejecutada' | 'denegada' | 'fallida'
  titulo?: string
  detalle?: string
  puede?: boolean
  presentacion?: unknown
  siempre?: boolean
  iguales?: number
  detalleIguales?: string[]
  /** Why the server rejected a decision. */
  error?: string
}
