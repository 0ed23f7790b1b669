import { createHash } from 'node:crypto'
import { asRecord, asText } from '#base/values.ts'
import type { CredentialField } from '#core/api/platformRecords.ts'
import { type Demo, type DemoContext, refuse } from '../demo.ts'
import { need } from '../routes/need.ts'
import { pause } from '../routes/timers.ts'
import { markLoaded, openSecureConnection, requestsOf, secureConnectionsOf } from './connections/records.ts'
import { startJob } from './jobs.ts'
import { platformsOf } from './platforms.ts'

type Values = Record<string, unknown>

const organisationOf = (c: DemoContext) => need(c.var.session, 'conexiones').organisation

function requireValues(fields: CredentialField[], values: Values) {
  const missing = fields.find(({ key, required, desafio }) => required && !desafio && !asText(values[key]).trim())
  if (missing) refuse(400, `Falta completar: ${missing.label}.`)
}

/** No server is contacted: each address has a made-up fingerprint of its own. */
function fingerprintOf({ host, puerto }: Values): string {
  if (!asText(host).trim()) refuse(400, 'Completá el servidor para probar la conexión.')
  return `SHA256:${createHash('sha256').update(`${host}:${puerto}`).digest('base64').replace(/=+$/, '')}`
}

const sentValues = async (c: DemoContext) => asRecord(asRecord(await c.req.json()).values)

export default function connections(demo: Demo) {
  const requests = (c: DemoContext) => requestsOf(organisationOf(c), demo)
  const secure = (c: DemoContext) => secureConnectionsOf(organisationOf(c), demo)
  const asked = (c: DemoContext) =>
    secure(c).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'Esa conexión no existe.')

  demo.api.put('/connections/:platform', async (c) => {
    const organisation = organisationOf(c)
    const code = c.req.param('platform')
    const platform =
      platformsOf(organisation, demo).find(({ platform }) => platform === code) ?? refuse(404, 'Esa entidad no existe.')
    const values = asRecord(await c.req.json())
    if (!platform.conectada) requireValues(platform.credentials, values)
    platform.conectada = true
    for (const request of requests(c)) if (request.plataforma === code) markLoaded(request)
    startJob(demo, organisation, code)
    return c.json({ ok: true })
  })

  demo.api.post('/secure-connections', async (c) => {
    const { workerRequestId } = await c.req.json<{ workerRequestId: string }>()
    const { id, nombre } = requests(c).find(({ id }) => id === workerRequestId) ?? refuse(404, 'Ese pedido no existe.')
    const known = secure(c).find(({ requestId }) => requestId === id)
    return c.json(known ?? openSecureConnection(demo, organisationOf(c), nombre, id))
  })

  demo.api.get('/secure-connections/:id', (c) => c.json(asked(c)))

  demo.api.post('/secure-connections/:id/huella', async (c) => {
    asked(c)
    const huella = fingerprintOf(await sentValues(c))
    await pause(demo, 900)
    return c.json({ huella })
  })

  demo.api.put('/secure-connections/:id', async (c) => {
    const connection = asked(c)
    const values = await sentValues(c)
    requireValues(connection.campos?.filter(({ key }) => key !== 'clave' || !connection.tiene_clave) ?? [], values)
    if (values.huella !== fingerprintOf(values))
      refuse(400, 'La huella no coincide con la del servidor. Detectala de nuevo.')
    const { clave: _, ...valores } = values
    Object.assign(connection, { estado: 'guardada', valores, tiene_clave: true })
    for (const request of requests(c)) if (request.id === connection.requestId) markLoaded(request)
    return c.json({ ok: true })
  })
}
