import { asText } from '#base/values.ts'
import type { OrganizationLimits, SystemAdminEntry } from '#core/api/systemRecords.ts'
import type { Organization, User } from '../../accounts.ts'
import { sumOf } from '../../company/sums.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../../demo.ts'
import { parseBody, requireInteger } from '../../routes/requestValues.ts'
import { findUser, requireSystemAdminSession, setRole } from '../accounts/users.ts'

const COMPANY_QUOTA = 2000
const MAX_QUOTA = 1_000_000

const quotaOf = statePerOwner((_: User): { limit: number | null } => ({ limit: null }))

const inventQueryCount = ({ organization, suspended }: User, index: number) =>
  organization.sample && !suspended ? Math.round(412 / (index + 1)) : 0

const accountStatus = ({ suspended, unverified }: User) =>
  suspended ? 'disabled' : unverified ? 'verification' : 'active'

function parseQuota(limit: unknown): number | null {
  if (limit === null) return null
  return requireInteger(limit, 0, MAX_QUOTA, 'El cupo tiene que ser un número entero entre 0 y 1.000.000.')
}

export function addPeopleRoutes(demo: Demo) {
  const systemAdmins = () => demo.users.filter((user) => user.systemAdmin)
  const teamOf = (organization: Organization) => demo.users.filter((user) => user.organization === organization)

  function requestedTeam(c: DemoContext) {
    requireSystemAdminSession(c)
    const organization = demo.organizations.find(({ id }) => id === c.req.param('org'))
    return teamOf(organization ?? rejectRequest(404, 'No encontramos esa empresa.'))
  }
  const findInTeam = (team: User[], username: unknown) =>
    team.find((user) => user.username === username) ?? rejectRequest(404, 'No encontramos a esa persona en la empresa.')

  demo.api.get('/system/admins', (c) => {
    requireSystemAdminSession(c)
    const administradores = systemAdmins().map(
      (user): SystemAdminEntry => ({ username: user.username, name: user.name, estado: accountStatus(user) }),
    )
    return c.json({ administradores })
  })

  demo.api.put('/system/admins', async (c) => {
    requireSystemAdminSession(c)
    const { username, activo } = await parseBody(c)
    const user = findUser(demo, asText(username)) ?? rejectRequest(404, 'No encontramos a esa persona.')
    if (activo !== true && !systemAdmins().some((other) => other !== user && !other.suspended)) {
      rejectRequest(409, 'Tiene que quedar al menos un administrador global.')
    }
    user.systemAdmin = activo === true
    return c.json({ ok: true })
  })

  demo.api.get('/system/organizations', (c) => {
    requireSystemAdminSession(c)
    return c.json({ empresas: demo.organizations.map(({ id, name }) => ({ id, name })) })
  })

  demo.api.get('/system/organizations/:org/limits', (c) => {
    const users = requestedTeam(c).map((user, index) => ({
      username: user.username,
      name: user.name,
      role: user.role,
      disabled: user.suspended ?? false,
      system_admin: user.systemAdmin ?? false,
      staff: user.systemAdmin ?? false,
      used: inventQueryCount(user, index),
      ...quotaOf(user, demo),
    }))
    const usados = sumOf(users, ({ used }) => used)
    return c.json<OrganizationLimits>({ empresa: { uso: { ia: { usados, cuota: COMPANY_QUOTA } } }, users })
  })

  demo.api.put('/system/organizations/:org/limits', async (c) => {
    const team = requestedTeam(c)
    const { username, limit } = await parseBody(c)
    quotaOf(findInTeam(team, username), demo).limit = parseQuota(limit)
    return c.json({ ok: true })
  })

  demo.api.patch('/system/organizations/:org/users/:username', async (c) => {
    const team = requestedTeam(c)
    const user = findInTeam(team, c.req.param('username'))
    const { role } = await parseBody(c)
    if (role !== 'admin' && role !== 'member') rejectRequest(400, 'Ese rol no existe.')
    if (role === 'member' && !team.some((other) => other !== user && other.role === 'admin')) {
      rejectRequest(409, 'La empresa tiene que conservar al menos un administrador.')
    }
    setRole(user, role)
    return c.json({ ok: true })
  })
}
