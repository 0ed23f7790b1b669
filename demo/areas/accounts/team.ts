import { capitalize } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { AccessMeta, TeamMember } from '#core/api/accountRecords.ts'
import type { Permission, UserAccess } from '#core/api/sessionRecords.ts'
import type { User } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { parseBody } from '../../routes/requestValues.ts'
import { ACTION_BY_PERMISSION } from '../../routes/requirePermission.ts'
import { endSessions, mayUseCompany, sessionsOf } from '../../sessions.ts'
import { PROFILES } from './profiles.ts'
import { findTeamMember, parseTextFields, requireAdminSession, setRole } from './users.ts'

const PERMISSIONS = Object.keys(ACTION_BY_PERMISSION) as Permission[]

/** Returns a user's access as the team page shows it. A user without stored access has all permissions. */
function describeAccess({ access, role }: User): UserAccess {
  const unlimited = {
    perfil: 'personalizado',
    permisos: PERMISSIONS,
    plataformas: null,
    comercios: null,
    empresas: null,
  }
  return { ...unlimited, ...access, admin: role === 'admin' }
}

function parseAccess(body: Record<string, unknown>): UserAccess {
  const invalid = () => rejectRequest(400, 'Esos permisos no son válidos.')
  const list = (value: unknown) => (value === null ? null : Array.isArray(value) ? value.map(String) : invalid())
  const perfil = asText(body.perfil)
  return {
    admin: false,
    perfil: Object.hasOwn(PROFILES, perfil) ? perfil : invalid(),
    permisos: (list(body.permisos) ?? invalid()).map((id) => PERMISSIONS.find((known) => known === id) ?? invalid()),
    plataformas: list(body.plataformas),
    comercios: list(body.comercios),
    empresas: list(body.empresas),
  }
}

export function addTeamRoutes(demo: Demo) {
  function teamOf(c: DemoContext) {
    const { organization } = requireAdminSession(c)
    return demo.users.filter((user) => user.organization === organization)
  }

  /**
   * Returns another member of the team. Nobody can change their own access, so a team always keeps an administrator.
   */
  function findColleague(c: DemoContext, username: string) {
    const user = findTeamMember(demo, c, username)
    return user === c.var.session.user ? rejectRequest(400, 'No podés cambiar tu propio acceso.') : user
  }

  demo.api.get('/auth/users', (c) =>
    c.json<TeamMember[]>(
      teamOf(c).map(({ username, name, role, systemAdmin = false, suspended = false, twoStep }) => ({
        username,
        name,
        role,
        staff: systemAdmin,
        disabled: suspended,
        two_factor: Boolean(twoStep),
      })),
    ),
  )

  demo.api.patch('/auth/users/:username', async (c) => {
    const user = findColleague(c, c.req.param('username'))
    const { role, disabled } = await parseBody(c)
    if (role === 'admin' || role === 'member') setRole(user, role)
    else if (typeof disabled === 'boolean') {
      user.suspended = disabled
      if (disabled) endSessions(demo, user)
    } else rejectRequest(400, 'Ese cambio no es válido.')
    return c.json({ ok: true })
  })

  demo.api.post('/auth/2fa/reset', async (c) => {
    findColleague(c, (await parseTextFields(c, 'username')).username).twoStep = undefined
    return c.json({ ok: true })
  })

  demo.api.get('/auth/access', (c) =>
    c.json<AccessMeta>({
      perfiles: PROFILES,
      permisos: Object.fromEntries(PERMISSIONS.map((id) => [id, capitalize(ACTION_BY_PERMISSION[id])])),
      usuarios: teamOf(c).map((user) => ({ username: user.username, acceso: describeAccess(user) })),
    }),
  )

  demo.api.put('/auth/access/:username', async (c) => {
    const user = findColleague(c, c.req.param('username'))
    if (user.role === 'admin')
      rejectRequest(409, 'Un administrador puede hacer todo. Quitale ese rol para limitar su acceso.')
    user.access = parseAccess(await parseBody(c))
    for (const session of sessionsOf(demo, user)) {
      if (session.company && !mayUseCompany(user, session.company)) session.company = null
    }
    return c.json({ ok: true })
  })
}
