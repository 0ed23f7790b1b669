import { randomUUID } from 'node:crypto'
import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import type { CurrentUser } from '#core/api/sessionRecords.ts'
import { regionByCode } from '#locale/regions.ts'
import type { Session, User } from './accounts.ts'
import { type Demo, type DemoContext, rejectRequest } from './demo.ts'

const COOKIE = 'brivok_session'
const THIRTY_DAYS = 30 * 24 * 3600

export function findSession(demo: Demo, c: DemoContext): Session | undefined {
  return demo.sessions.get(getCookie(c, COOKIE) ?? '')
}

export const sessionsOf = (demo: Demo, user: User) =>
  [...demo.sessions.values()].filter((session) => session.user === user)

export function endSessions(demo: Demo, user: User, except?: Session) {
  for (const session of sessionsOf(demo, user)) if (session !== except) demo.sessions.delete(session.id)
}

export function addSession(demo: Demo, user: User, from: { ua: string; ip?: string }, createdAt = demo.now()): Session {
  const device = { ...from, id: randomUUID(), created_at: new Date(createdAt).toISOString() }
  const session = { id: randomUUID(), user, organization: user.organization, company: null, device }
  demo.sessions.set(session.id, session)
  return session
}

export function openSession(demo: Demo, c: DemoContext, user: User): Session {
  if (user.suspended) rejectRequest(403, 'Tu usuario está suspendido. Hablá con un administrador de tu empresa.')
  const session = addSession(demo, user, {
    ua: c.req.header('user-agent') ?? '',
    // Behind a proxy, the socket has the proxy's address. A request without a socket, as in tests, has no `env`.
    ip: c.req.header('x-forwarded-for') ?? c.env?.incoming?.socket.remoteAddress,
  })
  setCookie(c, COOKIE, session.id, { httpOnly: true, sameSite: 'Lax', path: '/', maxAge: THIRTY_DAYS })
  return session
}

/**
 * Signs the user out. If a program signs out, also ends the browser session in which the user allowed it. Otherwise the
 * next person at the computer could allow it again without a password.
 */
export function closeSession(demo: Demo, c: DemoContext) {
  const session = findSession(demo, c)
  if (session) demo.sessions.delete(session.id)
  if (session?.browserSession) demo.sessions.delete(session.browserSession.id)
  deleteCookie(c, COOKIE, { path: '/' })
}

export const mayUseCompany = ({ access }: User, id: string) => access?.admin || (access?.empresas?.includes(id) ?? true)

export function currentUserOf({ user, organization, company }: Session): CurrentUser {
  return {
    username: user.username,
    name: user.name,
    org: organization.name,
    role: user.role,
    empresa: company,
    empresas: organization.companies.filter(({ id }) => mayUseCompany(user, id)),
    acceso: user.access ?? null,
    personal: organization.personal ?? false,
    system_admin: user.systemAdmin ?? false,
    invitado: user.guest ?? false,
    region: regionByCode(organization.country),
  }
}
