import type { Id } from './commonRecords.ts'

export type ChannelKind = 'whatsapp' | 'slack' | 'teams' | 'email' | 'discord' | 'webhook'

/** Write-only: the server only says whether it holds one. */
export const CHANNEL_SECRET_FIELDS = ['webhook', 'token', 'firma', 'clave', 'app_secret', 'url', 'bot_clave'] as const
export type ChannelSecret = (typeof CHANNEL_SECRET_FIELDS)[number]

export const CHANNEL_TEXT_FIELDS = [
  'app_id',
  'tenant',
  'public_key',
  'canal',
  'phone_id',
  'plantilla',
  'host',
  'usuario',
  'de',
] as const
export type ChannelText = (typeof CHANNEL_TEXT_FIELDS)[number]

/** Somebody's id on the other platform, and the user as whom they ask. */
export type ChannelPerson = { id: string; usuario: string }
type ChannelConfig = Partial<Record<ChannelText, string>> & {
  para?: string[]
  puerto?: number
  usuarios?: ChannelPerson[]
}
export type LastDelivery = { ok: boolean; error?: string | null; fecha: string | number }

export type Channel = {
  id: Id
  tipo: ChannelKind
  /** Reports and alerts find their channels by it. */
  nombre: string
  activo: boolean
  config: ChannelConfig & { verify_token?: string }
  eventos: string[]
  hora_resumen: number
  cargado: Partial<Record<ChannelSecret, boolean>>
  ultimo?: LastDelivery | null
  /** The address to paste into the other platform, and what still keeps the chat from working. */
  chat?: { url: string; falta?: string | null } | null
}

/** A new one has no `id`. `config` replaces the stored one whole; a secret that is left out stays. */
export type ChannelForm = Pick<Channel, 'tipo' | 'nombre' | 'eventos' | 'hora_resumen'> &
  Partial<Record<ChannelSecret, string>> & { id?: Id; config: ChannelConfig }

export type ScheduledReport = {
  id: Id
  nombre: string
  seccion: string
  archivo: string
  frecuencia: string
  /** The weekday, with 1 for Monday, or the day of the month. */
  dia?: number | null
  hora: number
  periodo: string
  /** Names, not ids. */
  canales: string[]
  drive?: string | null
  activo: boolean
  /** A failure without a text means that one of the channels failed. */
  ultimo?: LastDelivery | null
}

export type ChannelDelivery = {
  titulo: string
  canal?: string | null
  created_at: string | number
  detalle?: string | null
  ok: boolean
}

export type ChannelsOverview = {
  canales: Channel[]
  informes: ScheduledReport[]
  historial: ChannelDelivery[]
  /** The name of each kind of alert. */
  eventos: Record<string, string>
}

export type WhatsappNumberState = 'offline' | 'connecting' | 'qr' | 'connected' | 'retrying' | 'relink'

/** `estado` and `telefono` are those of the number that all companies share; the rest is the user's. */
export type WhatsappLinkState = {
  estado?: WhatsappNumberState
  telefono?: string
  vinculado: boolean
  mi_telefono?: string
  operador?: boolean
}
export type WhatsappOperatorState = { qr?: string | null }
export type GroupTrait = { id: Id; texto: string }
export type WhatsappGroup = { id: string; nombre: string; activo: boolean; personalidad?: GroupTrait[] }
