import type { Id } from './commonRecords.ts'

export type ChannelKind = 'whatsapp' | 'slack' | 'teams' | 'email' | 'discord' | 'webhook'

/** Secrets of a channel. The server never returns them: `cargado` only says which ones it has. */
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

/** A person on the chat platform. The assistant treats this person as the BRIVOK user `usuario`. */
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
  /** Reports and alerts refer to the channel by this name. */
  nombre: string
  activo: boolean
  config: ChannelConfig & { verify_token?: string }
  eventos: string[]
  hora_resumen: number
  cargado: Partial<Record<ChannelSecret, boolean>>
  ultimo?: LastDelivery | null
  /** `url` has to be pasted into the other platform. `falta` says what is still missing before the chat works. */
  chat?: { url: string; falta?: string | null } | null
}

/**
 * A channel to save. Without an `id`, it is a new one. `config` replaces the stored `config`, but secrets that are not
 * sent stay stored.
 */
export type ChannelForm = Pick<Channel, 'tipo' | 'nombre' | 'eventos' | 'hora_resumen'> &
  Partial<Record<ChannelSecret, string>> & { id?: Id; config: ChannelConfig }

export type ScheduledReport = {
  id: Id
  nombre: string
  seccion: string
  archivo: string
  frecuencia: string
  /** The weekday (1 is Monday) or the day of the month. */
  dia?: number | null
  hora: number
  periodo: string
  /** Names of channels, not ids. */
  canales: string[]
  drive?: string | null
  activo: boolean
  /** The latest delivery. If it failed without an `error`, at least one of the channels has failed. */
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
  /** The display name of each kind of alert. */
  eventos: Record<string, string>
}

export type WhatsappNumberState = 'offline' | 'connecting' | 'qr' | 'connected' | 'retrying' | 'relink'

/** `estado` and `telefono` belong to the WhatsApp number that all companies share, the other fields to the user. */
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
