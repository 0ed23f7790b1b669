import type { AccessMeta } from '#core/api/accountRecords.ts'
import type { Permission, UserAccess } from '#core/api/sessionRecords.ts'

const VIEW_PERMISSIONS: Permission[] = [
  'ver_conciliacion',
  'ver_impuestos',
  'ver_documentos',
  'ver_facturacion',
  'ver_contabilidad',
]

export const PROFILES = {
  contador: { nombre: 'Contador', permisos: [...VIEW_PERMISSIONS, 'exportar', 'editar_tablero', 'aprobar_datos'] },
  operador: { nombre: 'Operador', permisos: ['ver_conciliacion', 'ver_documentos', 'editar_datos', 'exportar'] },
  proveedor: { nombre: 'Proveedor', permisos: ['ver_documentos'] },
  lectura: { nombre: 'Solo lectura', permisos: [] },
  personalizado: { nombre: 'Personalizado', permisos: [] },
} satisfies AccessMeta['perfiles']

export function createAccessForProfile(perfil: keyof typeof PROFILES, limits?: UserAccess): UserAccess {
  return { admin: false, perfil, permisos: [...PROFILES[perfil].permisos], ...limits }
}
