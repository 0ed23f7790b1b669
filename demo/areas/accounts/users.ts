import { randomUUID } from 'node:crypto'
import { asText } from '#base/values.ts'
import type { NewAccount } from '#core/api/accountRecords.ts'
import { regionByCode } from '#locale/regions.ts'
import type { Organization, User } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { parseBody } from '../../routes/requestValues.ts'

const normalizeUsername = (username: string) => username.trim().toLowerCase()

/** Returns the given fields of the request's body. A field that is not a text becomes an empty text. */
export async function parseTextFields<Name extends string>(c: DemoContext, ...names: Name[]) {
  const body = await parseBody(c)
  return Object.fromEntries(names.map((name) => [name, asText(body[name])])) as Record<Name, string>
}

export const findUser = (demo: Demo, username: string) =>
  demo.users.find((user) => user.username === normalizeUsername(username))

/** Returns the session of an administrator, and responds to any other user with 403. */
export function requireAdminSession({ var: { session } }: DemoContext) {
  return session.user.role === 'admin' ? session : rejectRequest(403, 'Solo un administrador puede hacer esto.')
}

/**
 * Returns the session of an administrator who may let others in, and responds with 403 to guests and to users with an
 * unconfirmed address. Otherwise a stranger who signed up with somebody's address could invite themselves, and would
 * stay in the company after the owner of the address has signed in with Google.
 */
export function requireConfirmedAdmin(c: DemoContext) {
  const session = requireAdminSession(c)
  if (session.user.guest) rejectRequest(403, 'Primero creá tu cuenta.')
  if (session.user.unverified) rejectRequest(403, 'Primero confirmá tu correo con el enlace que te enviamos.')
  return session
}

/** Returns the session of a global administrator, and responds to any other user with 403. */
export function requireSystemAdminSession({ var: { session } }: DemoContext) {
  return session.user.systemAdmin ? session : rejectRequest(403, 'Solo un administrador global puede hacer esto.')
}

export function setRole(user: User, role: User['role']) {
  user.role = role
  // Keep the other limits in `access`. They apply again if the administrator becomes a member.
  if (user.access) user.access.admin = role === 'admin'
}

/** Returns a member of the administrator's own team. */
export function findTeamMember(demo: Demo, c: DemoContext, username: string): User {
  const { organization } = requireConfirmedAdmin(c)
  const user = findUser(demo, username)
  return user?.organization === organization ? user : rejectRequest(404, 'No encontramos a esa persona en tu equipo.')
}

export function validatePassword(password: string): string {
  return password.length >= 8 ? password : rejectRequest(400, 'La contraseña tiene que tener al menos 8 caracteres.')
}

export function validateAccount(demo: Demo, { name, username, password }: NewAccount): NewAccount {
  if (!name.trim()) rejectRequest(400, 'Escribí tu nombre.')
  if (!/^[^\s@]+@[^\s@]+$/.test(username.trim())) rejectRequest(400, 'Escribí un correo válido.')
  if (findUser(demo, username)) rejectRequest(409, 'Ya hay una cuenta con ese correo.')
  return { name: name.trim(), username: normalizeUsername(username), password: validatePassword(password) }
}

export function newOrganization(name: string, country?: string): Organization {
  return { id: randomUUID(), name: name.trim(), country: regionByCode(country).codigo, companies: [] }
}

export function addUser(demo: Demo, user: User): User {
  if (!demo.organizations.includes(user.organization)) demo.organizations.push(user.organization)
  demo.users.push(user)
  return user
}
