import { randomUUID } from 'node:crypto'
import type { ConnectedAiApp, ConnectorUsageEntry } from '#core/api/organizations.ts'
import { DAY_MS, MINUTE_MS } from '#locale/calendar.ts'
import type { Organization, User } from '../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../demo.ts'
import { findUser, parseTextFields, requireAdminSession } from './accounts/users.ts'

const SAMPLE_USER = 'admin@demo.test'

const SAMPLE_USES = [
  { accion: 'pending_collections_and_cash', app: 'Claude', ok: true, ago: 42 * MINUTE_MS },
  { accion: 'reconciliation_status', app: 'Claude', ok: true, ago: 44 * MINUTE_MS },
  { accion: 'check_withholdings_against_tax_agency', app: 'ChatGPT', ok: false, ago: 2.1 * DAY_MS },
  { accion: 'get_tax_withholdings', app: 'ChatGPT', ok: true, ago: 2.1 * DAY_MS + MINUTE_MS },
  { accion: 'ask_brivok', app: 'Claude', ok: true, ago: 5.2 * DAY_MS },
]

const appUsesOf = statePerOwner((organization: Organization, demo): ConnectorUsageEntry[] => {
  const user = findUser(demo, SAMPLE_USER)
  if (user?.organization !== organization) return []
  return SAMPLE_USES.map(({ ago, ...use }) => ({ ...use, persona: user.name, cuando: demo.timestamp(-ago) }))
})

const connectedAppsOf = statePerOwner((user: User, demo): ConnectedAiApp[] => {
  if (user.username !== SAMPLE_USER) return []
  const app = (nombre: string, permisos: string[], days: number) => ({
    id: randomUUID(),
    nombre,
    permisos,
    conectada: demo.timestamp(-days * DAY_MS),
    ultimo_uso: appUsesOf(user.organization, demo).find((use) => use.app === nombre)?.cuando ?? null,
  })
  return [app('Claude', ['read', 'ask'], 41.3), app('ChatGPT', ['read'], 9.1)]
})

export default function addConnectedAppRoutes(demo: Demo) {
  demo.api.get('/conectores/apps', (c) => c.json({ apps: connectedAppsOf(c.var.session.user, demo) }))
  demo.api.get('/conectores/auditoria', (c) => c.json({ usos: appUsesOf(requireAdminSession(c).organization, demo) }))

  demo.api.delete('/conectores/apps/:id', (c) => {
    const apps = connectedAppsOf(c.var.session.user, demo)
    const index = apps.findIndex(({ id }) => id === c.req.param('id'))
    if (index < 0) rejectRequest(404, 'Esa app ya no está conectada.')
    apps.splice(index, 1)
    return c.json({ ok: true })
  })

  // Connects an outside program, as if the user had approved the connection there.
  demo.site.post('/__demo/connected-apps', async (c) => {
    const { nombre, username } = await parseTextFields(c, 'nombre', 'username')
    const user = findUser(demo, username || SAMPLE_USER) ?? rejectRequest(404, 'No encontramos a esa persona.')
    const app = {
      id: randomUUID(),
      nombre: nombre || 'Cursor',
      permisos: ['read'],
      conectada: demo.timestamp(),
      ultimo_uso: null,
    }
    connectedAppsOf(user, demo).unshift(app)
    return c.json(app)
  })
}
