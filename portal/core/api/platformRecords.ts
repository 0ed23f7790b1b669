export type CredentialField = {
  key: string
  label: string
  required?: boolean
  /** Whether the typed value is masked. Default: true. */
  secret?: boolean
  hint?: string
  placeholder?: string
  textarea?: boolean
  /** The accepted file types. If set, the user chooses a file, and the field's value is its content in Base64. */
  archivo?: string
  /**
   * True for a value that the platform asks for at every sign-in, such as a one-time code, so that it cannot be stored.
   */
  desafio?: boolean
}

/** An option for a job of the platform. If its description contains "YYYY-MM-DD", it is a date. */
export type PlatformParam = { type: string; description: string; enum?: string[]; required?: boolean }

export type Platform = {
  /** The platform's code. It also identifies the logo. */
  platform: string
  nombre: string
  kind: string
  description: string
  conectada: boolean
  /** With `oauth` and `correo` the user types no credentials. With any other value they do. */
  connection?: string
  needsMail?: boolean
  credentials: CredentialField[]
  params: Record<string, PlatformParam>
  produces: string[]
  creado_por_brivok?: boolean
}

export type WaitingConnection = Pick<Platform, 'platform' | 'nombre' | 'kind' | 'credentials'>

/** A saved login for a platform. The main one has the `cuenta` `principal`. */
export type ConnectionAccount = { cuenta: string; nombre: string }

/** The hosts to which the saved credentials may be sent. No host is used until the user has confirmed the list. */
export type ConnectionSiteList = { sitios: string[]; confirmados: boolean }

/** A program that the assistant wrote to read a platform's data. */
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
  /** `nuevo` if the catalog does not have the platform. */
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
  /** `guardada` once the credentials are stored. */
  estado: string
  valores?: Record<string, unknown>
  campos?: CredentialField[]
  tiene_clave?: boolean
}

/** A connection to save. The secrets `clave` and `llave` are sent only if the user typed them. */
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

/** The daily job of a platform. */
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
