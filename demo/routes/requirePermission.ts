import { hasPermission } from '#core/access.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import type { Session } from '../accounts.ts'
import { rejectRequest } from '../demo.ts'

export const ACTION_BY_PERMISSION: Record<Permission, string> = {
  ver_conciliacion: 'ver los bancos y las conciliaciones',
  ver_impuestos: 'ver los impuestos',
  ver_documentos: 'ver los documentos',
  ver_facturacion: 'ver la facturación',
  ver_contabilidad: 'ver la contabilidad',
  editar_datos: 'editar los datos',
  editar_tablero: 'editar las secciones',
  exportar: 'exportar',
  editar_contabilidad: 'editar la contabilidad',
  emitir_facturas: 'emitir facturas',
  enviar_facturas: 'enviar facturas',
  enviar_correos: 'enviar correos',
  enviar_erp: 'enviar datos a otros sistemas',
  conexiones: 'administrar las conexiones',
  automatizar: 'usar automatizaciones',
  aprobar_datos: 'aprobar cambios',
  cerrar_ejercicio: 'cerrar el ejercicio',
}

/** Returns the session if the user has the permission. Otherwise responds with 403. */
export function requirePermission(session: Session, permission: Permission): Session {
  return hasPermission(session.user.access, permission)
    ? session
    : rejectRequest(403, `No tenés permiso para ${ACTION_BY_PERMISSION[permission]}.`)
}

export const maySeeAllStores = ({ user: { access } }: Session) => !access?.comercios || Boolean(access.admin)

/** Responds with 403 to users who see only some stores. An empty list would suggest that there are no such records. */
export function requireAllStores(session: Session, records: string) {
  if (!maySeeAllStores(session))
    rejectRequest(
      403,
      `${records} son de toda la empresa, y vos tenés permiso para algunas sucursales. Pedile acceso a un administrador.`,
    )
}
