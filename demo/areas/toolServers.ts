// The assistant's tool servers and plugins. They are only listed: no address is contacted, and no token is stored.
import { randomUUID } from 'node:crypto'
import { asText } from '#base/values.ts'
import type { McpServer, PluginStatus } from '#core/api/knowledge.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'

const PLUGINS: PluginStatus = { habilitados: true, cargados: [{ plugin: 'cotizaciones', herramientas: 2 }] }
const SAMPLE: McpServer = { id: 'deposito', nombre: 'Depósito', url: 'https://deposito.example/mcp', tiene_token: true }
const SAMPLE_TOOLS = ['buscar_producto', 'ver_existencias', 'listar_remitos']

/**
 * Each organization has its own map, so changes to one list do not show in another. A sample
 * organization starts with SAMPLE, the others with no server.
 */
const serversOf = statePerOwner(({ sample }: Organization) => new Map(sample ? [[SAMPLE.id, SAMPLE]] : []))

export default function addToolServerRoutes(demo: Demo) {
  // Checks the role before it hands out the map. Routes that reach the servers through this
  // function or findServer therefore need no check of their own.
  function servers({ var: { session } }: DemoContext) {
    if (session.user.role !== 'admin') rejectRequest(403, 'Solo un administrador puede ver las herramientas.')
    return serversOf(session.organization, demo)
  }
  const findServer = (c: DemoContext) =>
    servers(c).get(c.req.param('id') ?? '') ?? rejectRequest(404, 'Ese servidor no existe.')

  demo.api.get('/mcp', (c) => c.json({ servidores: [...servers(c).values()] }))
  demo.api.post('/mcp', async (c) => {
    // Comes before the body is parsed, so a user who is not an administrator gets 403 whatever was
    // sent.
    const all = servers(c)
    const body = await parseBody(c)
    const nombre = asText(body.nombre).trim() || rejectRequest(400, 'Ponele un nombre al servidor.')
    const url =
      safeWebUrl(body.url, { secureOnly: true }) ?? rejectRequest(400, 'La dirección debe empezar con https://.')
    const id = randomUUID()
    // Boolean records only whether a token was given, so an empty one counts as none.
    all.set(id, { id, nombre, url, tiene_token: Boolean(body.token) })
    return c.json({ id })
  })
  demo.api.post('/mcp/:id/probar', (c) => {
    const server = findServer(c)
    // Compares the object itself, which the map holds unchanged. A server added with the same name
    // and address is still another object and gets 409.
    if (server !== SAMPLE) rejectRequest(409, 'La demostración no se conecta con otros servidores.')
    return c.json({ servidor: server.nombre, herramientas: SAMPLE_TOOLS.map((nombre) => ({ nombre })) })
  })
  // findServer runs before the deletion, so an unknown id gives 404 and not a response with ok set
  // to false.
  demo.api.delete('/mcp/:id', (c) => c.json({ ok: servers(c).delete(findServer(c).id) }))

  demo.api.on(['GET', 'POST'], ['/plugins', '/plugins/recargar'], (c) => {
    // Called only for its role check. Both paths and both methods then return the same fixed
    // status.
    servers(c)
    return c.json(PLUGINS)
  })
}
