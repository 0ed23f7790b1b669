// Requests for new connections, and the secure forms that go with those to a file server. No secret is kept here.
import { randomUUID } from 'node:crypto'
import type { ConnectionRequest, CredentialField, SecureConnection } from '#core/api/platformRecords.ts'
import type { Organisation } from '../../accounts.ts'
import { type Demo, stateOf } from '../../demo.ts'

const SFTP_FIELDS: CredentialField[] = [
  { key: 'host', label: 'Servidor', required: true, secret: false, placeholder: 'sftp.ejemplo.test' },
  { key: 'puerto', label: 'Puerto', required: true, secret: false },
  { key: 'usuario', label: 'Usuario', required: true, secret: false },
  { key: 'clave', label: 'Clave', required: true, hint: 'En la demostración sirve cualquiera: no uses una real.' },
  { key: 'huella', label: 'Huella del servidor', secret: false, placeholder: 'SHA256:…' },
]

export const requestsOf = stateOf((_: Organisation): ConnectionRequest[] => [])
export const secureConnectionsOf = stateOf((_: Organisation): Array<SecureConnection & { requestId?: string }> => [])

export function openSecureConnection(demo: Demo, organisation: Organisation, nombre: string, requestId?: string) {
  const form = { tipo: 'sftp', estado: 'pendiente', campos: SFTP_FIELDS, valores: { puerto: '22' } }
  const connection = { id: randomUUID(), nombre, requestId, ...form }
  secureConnectionsOf(organisation, demo).push(connection)
  return connection
}

export function markLoaded(request: ConnectionRequest) {
  const loaded = { conexion_cargada: true, sftp_conectado: request.acceso === 'ftp', faltantes: [] }
  Object.assign(request, loaded, { estado: 'lista_para_construir' })
}
