import type { Region } from '#locale/regions.ts'

export type Permission =
  | 'ver_conciliacion'
  | 'ver_impuestos'
  | 'ver_documentos'
  | 'ver_facturacion'
  | 'ver_contabilidad'
  | 'editar_datos'
  | 'editar_tablero'
  | 'exportar'
  | 'editar_contabilidad'
  | 'emitir_facturas'
  | 'enviar_facturas'
  | 'enviar_correos'
  | 'enviar_erp'
  | 'conexiones'
  | 'automatizar'
  | 'aprobar_datos'
  | 'cerrar_ejercicio'

export type Role = 'admin' | 'member'
export type CompanyEntry = { id: string; nombre: string }

/** What a user may do and see. Null for `plataformas`, `comercios` or `empresas` means all of them. */
export type UserAccess = {
  admin?: boolean
  perfil?: string
  permisos?: Permission[]
  plataformas?: string[] | null
  comercios?: string[] | null
  empresas?: string[] | null
}

export type CurrentUser = {
  /** Empty if the server does not send it. */
  username: string
  name: string
  org?: string
  role: Role
  /** The chosen company. Null or empty means all companies. */
  empresa?: string | null
  empresas?: CompanyEntry[]
  /** Missing if the user is not restricted. */
  acceso?: UserAccess | null
  personal?: boolean
  system_admin?: boolean
  invitado?: boolean
  region?: Region
}

export type AuthStatus = {
  user: Pick<CurrentUser, 'username' | 'name' | 'org' | 'region'> | null
  setup_required: boolean
  signup?: boolean
  oauth?: { google?: boolean; microsoft?: boolean }
}

export type ServerInfo = { user: string; testMode: boolean }
/** The user's menu. Both lists may be missing if the user has never arranged it. */
export type MenuModules = { modulos?: string[]; orden?: string[] }
export type Appearance = { theme: string }
