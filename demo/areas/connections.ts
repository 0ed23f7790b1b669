import { createHash } from 'node:crypto'
import { asRecord, asText } from '#base/values.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { pause } from '../routes/timers.ts'
import { requireCompleteFields } from './connections/accesses.ts'
import {
  addSecureConnection,
  connectionRequestsOf,
  fileServersOf,
  secureConnectionsOf,
  setCredentialsEntered,
} from './connections/records.ts'

type Values = Record<string, unknown>

const requireManagedOrganization = (c: DemoContext) => requirePermission(c.var.session, 'conexiones').organization

/** Returns a made-up fingerprint for each address. No server is contacted. */
function inventFingerprint({ host, puerto }: Values): string {
  if (!asText(host).trim()) rejectRequest(400, 'Completá el servidor para probar la conexión.')
  return `SHA256:${createHash('sha256').update(`${host}:${puerto}`).digest('base64').replace(/=+$/, '')}`
}

const parseValues = async (c: DemoContext) => asRecord((await parseBody(c)).values)

export default function addConnectionRoutes(demo: Demo) {
  const connectionRequests = (c: DemoContext) => connectionRequestsOf(requireManagedOrganization(c), demo)
  const findRequest = (c: DemoContext) =>
    connectionRequestsOf(c.var.session.organization, demo).find(({ id }) => id === c.req.param('id')) ??
    rejectRequest(404, 'Ese pedido de conexión ya no existe.')
  const secureConnections = (c: DemoContext) => secureConnectionsOf(requireManagedOrganization(c), demo)
  const findSecureConnection = (c: DemoContext) =>
    secureConnections(c).find(({ id }) => id === c.req.param('id')) ?? rejectRequest(404, 'Esa conexión no existe.')

  demo.api.get('/requests', (c) => c.json(connectionRequestsOf(c.var.session.organization, demo)))
  demo.api.get('/requests/:id', (c) => c.json(findRequest(c)))
  demo.api.delete('/requests/:id', (c) => {
    const request = findRequest(c)
    if (request.estado === 'activa') rejectRequest(409, 'Esa conexión ya está activa.')
    return c.json(Object.assign(request, { estado: 'cancelada', faltantes: [] }))
  })

  const fileServers = (c: DemoContext) => fileServersOf(requireManagedOrganization(c), demo)
  demo.api.get('/sftp/conexiones', (c) => c.json([...fileServers(c)].map(([nombre, host]) => ({ nombre, host }))))
  demo.api.put('/sftp/conexiones', async (c) => {
    const servers = fileServers(c)
    const { nombre, host, usuario, huella, clave, llave } = await parseBody(c)
    if (![nombre, host, usuario, clave ?? llave].every((value) => asText(value).trim()))
      rejectRequest(400, 'Completá el nombre, el servidor, el usuario y la clave o la llave.')
    if (!asText(huella).startsWith('SHA256:'))
      rejectRequest(400, 'La huella del servidor empieza con «SHA256:». Copiala completa.')
    servers.set(asText(nombre), asText(host))
    return c.json({ ok: true })
  })

  demo.api.post('/secure-connections', async (c) => {
    const { workerRequestId } = await c.req.json<{ workerRequestId: string }>()
    const { id, nombre } =
      connectionRequests(c).find(({ id }) => id === workerRequestId) ??
      rejectRequest(404, 'Ese pedido de conexión ya no existe.')
    const known = secureConnections(c).find(({ requestId }) => requestId === id)
    return c.json(known ?? addSecureConnection(demo, requireManagedOrganization(c), nombre, id))
  })

  demo.api.get('/secure-connections/:id', (c) => c.json(findSecureConnection(c)))

  demo.api.post('/secure-connections/:id/huella', async (c) => {
    findSecureConnection(c)
    const huella = inventFingerprint(await parseValues(c))
    await pause(demo, 900)
    return c.json({ huella })
  })

  demo.api.put('/secure-connections/:id', async (c) => {
    const connection = findSecureConnection(c)
    const values = await parseValues(c)
    const keepsPassword = connection.tiene_clave && values.host === connection.valores?.host
    requireCompleteFields(connection.campos?.filter(({ key }) => key !== 'clave' || !keepsPassword) ?? [], values)
    if (values.huella !== inventFingerprint(values))
      rejectRequest(400, 'La huella no coincide con la del servidor. Detectala de nuevo.')
    const { clave: _, ...valores } = values
    Object.assign(connection, { estado: 'guardada', valores, tiene_clave: true })
    fileServers(c).set(connection.nombre, asText(values.host))
    setCredentialsEntered(demo, requireManagedOrganization(c), true, ({ id }) => id === connection.requestId)
    return c.json({ ok: true })
  })
}
