// Requests for new connections, and the forms for the credentials of file servers. No secret is stored here.
import { randomUUID } from 'node:crypto'
import type { ConnectionRequest, CredentialField, SecureConnection } from '#core/api/platformRecords.ts'
import type { Organization } from '../../accounts.ts'
import { type Demo, statePerOwner } from '../../demo.ts'
import { sampleRequests } from './sampleRequests.ts'

const SFTP_FIELDS: CredentialField[] = [
  { key: 'host', label: 'Servidor', required: true, secret: false, placeholder: 'sftp.ejemplo.test' },
  { key: 'puerto', label: 'Puerto', required: true, secret: false },
  { key: 'usuario', label: 'Usuario', required: true, secret: false },
  { key: 'clave', label: 'Clave', required: true, hint: 'En la demostración sirve cualquiera: no uses una real.' },
  { key: 'huella', label: 'Huella del servidor', secret: false, placeholder: 'SHA256:…' },
]

export const connectionRequestsOf = statePerOwner(({ sample }: Organization, demo) =>
  sample ? sampleRequests(demo.today()) : [],
)
export const secureConnectionsOf = statePerOwner(
  (_: Organization): Array<SecureConnection & { requestId?: string }> => [],
)

export function addSecureConnection(demo: Demo, organization: Organization, nombre: string, requestId?: string) {
  const form = { tipo: 'sftp', estado: 'pendiente', campos: SFTP_FIELDS, valores: { puerto: '22' } }
  const connection = { id: randomUUID(), nombre, requestId, ...form }
  secureConnectionsOf(organization, demo).push(connection)
  return connection
}

/**
 * Marks the credentials of the selected requests as entered or missing. If they are missing, they are the first item of
 * the request's `faltantes`.
 */
export function setCredentialsEntered(
  demo: Demo,
  organization: Organization,
  isEntered: boolean,
  isAffected: (request: ConnectionRequest) => unknown,
) {
  for (const request of connectionRequestsOf(organization, demo).filter(isAffected)) {
    if (request.estado === 'cancelada' || Boolean(request.conexion_cargada) === isEntered) continue
    request.conexion_cargada = isEntered
    request.sftp_conectado = isEntered && request.acceso === 'ftp'
    if (request.estado === 'activa') continue
    const { faltantes = [] } = request
    request.faltantes = isEntered ? faltantes.slice(1) : ['El acceso', ...faltantes]
    request.estado = request.faltantes.length ? 'faltan_datos' : 'lista_para_construir'
  }
}

export const fileServersOf = statePerOwner(
  ({ sample }: Organization) => new Map(sample ? [['American Express', 'sftp.amex.example']] : []),
)
