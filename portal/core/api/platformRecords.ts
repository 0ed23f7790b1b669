export type CredentialField = {
  key: string
  label: string
  required?: boolean
  /** Masked unless this is false. */
  secret?: boolean
  hint?: string
  placeholder?: string
  textarea?: boolean
  /** The accepted file types. With them the field takes a file, and its value is the content in Base64. */
  archivo?: string
  /** The platform asks this at every sign-in, so it cannot be stored. */
  desafio?: boolean
}

/** One whose description contains "YYYY-MM-DD" takes a date. */
export type PlatformParam = { type: string; description: string; enum?: string[]; required?: boolean }

export type Platform = {
  /** The platform's code, which also finds its logo. */
  platform: string
  nombre: string
  kind: string
  description: string
  conectada: boolean
  /** `oauth` and `correo` need no typed access; anything else does. */
  connection?: string
  needsMail?: boolean
  credentials: CredentialField[]
  params: Record<string, PlatformParam>
  produces: string[]
  creado_por_brivok?: boolean
}

export type WaitingConnection = Pick<Platform, 'platform' | 'nombre' | 'kind' | 'credentials'>

/** One saved access of a platform. The main one has the key `principal`. */
export type ConnectionAccount = { cuenta: string; nombre: string }

/** The hosts on which the access may be used. It is used on none until the user has confirmed them. */
export type ConnectionSiteList = { sitios: string[]; confirmados: boolean }

/** A reader that the assistant wrote for a platform. */
export type ScraperRecord = {
  plataforma: string
  version: number
  activo: boolean
  ejecuciones: number
  fallas: number
  ultima_corrida?: { ok: boolean; fecha: string | number } | null
  ultimo_error?: string | null
  codigo: string
  entidades?: string[]
}

export type ConnectionRequest = {
  id: string
  nombre: string
  plataforma?: string
  tipo?: string
  estado: 'faltan_datos' | 'lista_para_construir' | 'activa' | 'cancelada'
  entidades?: string[]
  desde_historico?: string | null
  faltantes?: string[]
  acceso?: string
  sftp_conectado?: boolean
  conexion_cargada?: boolean
  correo?: boolean
  campos?: CredentialField[]
  datos?: Record<string, string>
  notas_catalogo?: string | null
  /** `nuevo` for a platform that the catalogue does not have. */
  origen?: string
  url_portal?: string | null
  sftp_nombre?: string | null
  credenciales?: string[]
  programacion?: { hora: number }
  notas?: string | null
}

export type SecureConnection = {
  id: string
  nombre: string
  tipo?: string
  /** `guardada` once the access is stored. */
  estado: string
  valores?: Record<string, unknown>
  campos?: CredentialField[]
  tiene_clave?: boolean
}

/** `clave` and `llave` travel only when they were typed. */
export type SftpConnection = {
  nombre: string
  host: string
  puerto: number
  usuario: string
  clave?: string
  llave?: string
  carpeta: string
  huella?: string
}

export type SyncJob = {
  id: string
  platform: string
  status: 'queued' | 'running' | 'done' | 'failed' | 'cancelled'
  /** From 0 to 100. */
  progress?: number
  message?: string | null
  error?: string | null
  /** JSON text. */
  params?: string
  created_at?: string | number
}

/** A platform's daily run. */
export type JobSchedule = {
  id: string
  platform: string
  /** In the server's time zone. */
  hour: number
  days_back: number
  last_error?: string | null
  /** JSON text. */
  params?: string
}
