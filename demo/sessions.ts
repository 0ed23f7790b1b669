import { randomUUID } from 'node:crypto'
import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import type { CurrentUser } from '#core/api/sessionRecords.ts'
import { regionByCode } from '#locale/regions.ts'
import type { Session, User } from './accounts.ts'
import type { Demo, DemoContext } from './demo.ts'

const COOKIE = 'brivok_session'
const THIRTY_DAYS = 30 * 24 * 3600

export function findSession(demo: Demo, c: DemoContext): Session | undefined {
  return demo.sessions.get(getCookie(c, COOKIE) ?? '')
}

export function openSession(demo: Demo, c: DemoContext, user: User): Session {
  const session = { id: randomUUID(), user, organisation: user.organisation, company: null }
  demo.sessions.set(session.id, session)
  setCookie(c, COOKIE, session.id, { httpOnly: true, sameSite: 'Lax', path: '/', maxAge: THIRTY_DAYS })
  return session
}

export function closeSession(demo: Demo, c: DemoContext) {
  demo.sessions.delete(deleteCookie(c, COOKIE, { path: '/' }) ?? '')
}

export function sessionRecord({ user, organisation, company }: Session): CurrentUser {
  return {
    username: user.username,
    name: user.name,
    org: organisation.name,
    role: user.role,
    empresa: company,
    empresas: organisation.companies,
    acceso: user.access ?? null,
    personal: organisation.personal ?? false,
    system_admin: user.systemAdmin ?? false,
    invitado: user.guest ?? false,
    region: regionByCode(organisation.country),
  }
}
