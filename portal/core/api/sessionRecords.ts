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

/** For the three lists, null means all. */
export type UserAccess = {
  admin?: boolean
  perfil?: string
  permisos?: Permission[]
  plataformas?: string[] | null
  comercios?: string[] | null
  empresas?: string[] | null
}

export type CurrentUser = {
  username: string
  name: string
  org?: string
  role: Role
  /** The company that the whole portal works on; null or empty means all. */
  empresa?: string | null
  empresas?: CompanyEntry[]
  /** Absent for a user who is not restricted. */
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
/** Whoever has never arranged the menu may have neither list. */
export type MenuModules = { modulos?: string[]; orden?: string[] }
export type Appearance = { theme: string }
