import type { Id } from './commonRecords.ts'
import type { Announcement } from './organizations.ts'
import type { Role } from './sessionRecords.ts'

export type SystemAdminEntry = { username: string; name?: string; estado: string }
export type AccessRequestEntry = { name: string; company: string; email: string; need?: string; created_at: string }
export type OrganizationEntry = { id: Id; name: string }

export type OrganizationUser = {
  username: string
  name?: string
  disabled: boolean
  /** Queries started this month. */
  used: number
  system_admin: boolean
  staff: boolean
  role: Role
  /** The number of queries that the user may start per month. Null if the user shares the company's allowance. */
  limit: number | null
}
/** The usage limits of a company's users. The usage of the whole company is in another field, whose name varies. */
export type OrganizationLimits = { users: OrganizationUser[]; [block: string]: unknown }

/**
 * An announcement as the administrator edits it. A new one has an empty `id`. If `org` is null, every organization sees
 * it. `starts` and `ends` are in epoch milliseconds.
 */
export type EditedAnnouncement = Announcement & {
  published: boolean
  starts: number | null
  ends: number | null
  org: Id | null
}

export type ServiceEmail = {
  provider: 'google' | 'resend'
  senderEmail: string
  senderName: string
  replyTo: string
  sendAs: string
  signatureName: string
  signatureRole: string
  onboardingEnabled: boolean
}
export type ServiceEmailSettings = ServiceEmail & { ready: boolean; publicUrlReady: boolean; hasKey: boolean }
/** `available` is false until the server has the credentials for Google's authorization page. */
export type SenderGoogleState = { email?: string | null; available: boolean }
export type InboxGoogleState = { email?: string | null; ready: boolean }

type Timed = { ms_medio: number | null }

export type ToolUse = Timed & {
  nombre: string
  llamadas: number
  empresas: number
  max_en_una_conversacion: number
  fallas: number
}
export type SlowRoute = {
  ruta: string
  llamadas: number
  p50_ms: number
  p95_ms: number
  max_ms: number
  errores_5xx: number
}
export type MainThreadDelays = {
  atraso_p50_ms: number
  atraso_p99_ms: number
  atraso_max_ms: number
  calculo_aparte: { ocupados: number; hilos: number; enEspera: number; vencidos: number }
  episodios_recientes: { en: string | number; ms: number; herramientas: string[] }[]
}
export type ActorCost = Timed & {
  actor: string
  model: string
  llamadas: number
  cache_pct: number
  salida: number
  usd: number | null
}
export type ModelOutcome = Timed & { modelo: string; es_respaldo: boolean; resultado: string; intentos: number }
export type RequestKindCost = Timed & {
  tipo: string
  turnos: number
  rondas_medias: number
  razonamiento_medio: number
}

export type InferenceStats = {
  total_llamadas: number
  empresas_con_uso: number
  /** The number of tools that each request offers to the model. */
  visibles: number
  /** Most used first. */
  herramientas: ToolUse[]
  con_fallas: { nombre: string; fallas_pct: number; llamadas: number }[]
  motivos_de_falla: Record<string, { motivo: string; veces: number }[]>
  bloqueo_del_hilo: MainThreadDelays
  rutas_lentas: SlowRoute[]
  sin_uso: string[]
  costo_por_actor: ActorCost[]
  modelos: ModelOutcome[]
  costo_por_tipo: RequestKindCost[]
}
