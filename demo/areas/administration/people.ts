import { asText } from '#base/values.ts'
import type { OrganizationLimits, SystemAdminEntry } from '#core/api/systemRecords.ts'
import type { Organisation, User } from '../../accounts.ts'
import { sumOf } from '../../company/sums.ts'
import { type Demo, type DemoContext, rejectRequest, stateOf } from '../../demo.ts'
import { parseBody, requireInteger } from '../../routes/requestValues.ts'
import { findUser, setRole, systemSession } from '../accounts/users.ts'

const COMPANY_ALLOWANCE = 2000
const HIGHEST_QUOTA = 1_000_000

const quotaOf = stateOf((_: User): { limit: number | null } => ({ limit: null }))

const queriesOf = ({ organisation, suspended }: User, index: number) =>
  organisation.sample && !suspended ? Math.round(412 / (index + 1)) : 0

const standingOf = ({ suspended, unverified }: User) =>
  suspended ? 'disabled' : unverified ? 'verification' : 'active'

function checkedQuota(limit: unknown): number | null {
  if (limit === null) return null
  return requireInteger(limit, 0, HIGHEST_QUOTA, 'El cupo tiene que ser un número entero entre 0 y 1.000.000.')
}

export function peopleRoutes(demo: Demo) {
  const globalAdmins = () => demo.users.filter((user) => user.systemAdmin)
  const teamOf = (organisation: Organisation) => demo.users.filter((user) => user.organisation === organisation)

  function namedTeam(c: DemoContext) {
    systemSession(c)
    const organisation = demo.organisations.find(({ id }) => id === c.req.param('org'))
    return teamOf(organisation ?? rejectRequest(404, 'No encontramos esa empresa.'))
  }
  const among = (team: User[], username: unknown) =>
    team.find((user) => user.username === username) ?? rejectRequest(404, 'No encontramos a esa persona en la empresa.')

  demo.api.get('/system/admins', (c) => {
    systemSession(c)
    const administradores = globalAdmins().map(
      (user): SystemAdminEntry => ({ username: user.username, name: user.name, estado: standingOf(user) }),
    )
    return c.json({ administradores })
  })

  demo.api.put('/system/admins', async (c) => {
    systemSession(c)
    const { username, activo } = await parseBody(c)
    const user = findUser(demo, asText(username)) ?? rejectRequest(404, 'No encontramos a esa persona.')
    if (activo !== true && !globalAdmins().some((other) => other !== user && !other.suspended)) {
      rejectRequest(409, 'Tiene que quedar al menos un administrador global.')
    }
    user.systemAdmin = activo === true
    return c.json({ ok: true })
  })

  demo.api.get('/system/organizations', (c) => {
    systemSession(c)
    return c.json({ empresas: demo.organisations.map(({ id, name }) => ({ id, name })) })
  })

  demo.api.get('/system/organizations/:org/limits', (c) => {
    const users = namedTeam(c).map((user, index) => ({
      username: user.username,
      name: user.name,
      role: user.role,
      disabled: user.suspended ?? false,
      system_admin: user.systemAdmin ?? false,
      staff: user.systemAdmin ?? false,
      used: queriesOf(user, index),
      ...quotaOf(user, demo),
    }))
    const usados = sumOf(users, ({ used }) => used)
    return c.json<OrganizationLimits>({ empresa: { uso: { ia: { usados, cuota: COMPANY_ALLOWANCE } } }, users })
  })

  demo.api.put('/system/organizations/:org/limits', async (c) => {
    const team = namedTeam(c)
    const { username, limit } = await parseBody(c)
    quotaOf(among(team, username), demo).limit = checkedQuota(limit)
    return c.json({ ok: true })
  })

  demo.api.patch('/system/organizations/:org/users/:username', async (c) => {
    const team = namedTeam(c)
    const user = among(team, c.req.param('username'))
    const { role } = await parseBody(c)
    if (role !== 'admin' && role !== 'member') rejectRequest(400, 'Ese rol no existe.')
    if (role === 'member' && !team.some((other) => other !== user && other.role === 'admin')) {
      rejectRequest(409, 'La empresa tiene que conservar al menos un administrador.')
    }
    setRole(user, role)
    return c.json({ ok: true })
  })
}
