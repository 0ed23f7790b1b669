/*
 * Serves the sign-in status, the current user, the chosen company and the theme. The status route
 * is on `openApi` and looks for the session itself, so it can answer with a null user; the others
 * are on `api` and work with the request's session.
 */
import type { AuthStatus, ServerInfo } from '#core/api/sessionRecords.ts'
import type { User } from '../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../demo.ts'
import { closeSession, currentUserOf, findSession } from '../sessions.ts'

const appearanceOf = statePerOwner((_: User) => ({ theme: 'brivok' }))

export default function addSessionRoutes(demo: Demo) {
  demo.openApi.get('/auth/status', (c) => {
    const current = findSession(demo, c)
    return c.json<AuthStatus>({
      user: current ? currentUserOf(current) : null,
      setup_required: demo.users.length === 0,
      signup: true,
      oauth: { google: true, microsoft: true },
    })
  })

  demo.api.post('/auth/logout', (c) => {
    closeSession(demo, c)
    return c.json({ ok: true })
  })

  demo.api.get('/auth/me', (c) => c.json(currentUserOf(c.var.session)))
  demo.api.get('/info', (c) => c.json<ServerInfo>({ user: c.var.session.user.name, testMode: false }))

  demo.api.post('/auth/company', async (c) => {
    const { empresa } = await c.req.json<{ empresa: string | null }>()
    const { session: current } = c.var
    // An empty or null `empresa` skips this check and clears the choice. A user without a list of
    // companies cannot choose one.
    if (empresa && !currentUserOf(current).empresas?.some(({ id }) => id === empresa)) {
      rejectRequest(404, 'No encontramos esa empresa.')
    }
    current.company = empresa || null
    return c.json({ empresa: current.company })
  })

  demo.api.get('/auth/appearance', (c) => c.json(appearanceOf(c.var.session.user, demo)))
  demo.api.put('/auth/appearance', async (c) => {
    const { theme } = await c.req.json<{ theme: string }>()
    // `Object.assign` changes the user's stored object in place, so the GET route returns the new
    // theme afterwards.
    return c.json(Object.assign(appearanceOf(c.var.session.user, demo), { theme }))
  })

  demo.api.post('/repair/presentation', (c) => c.json({ aceptado: true }))
}
