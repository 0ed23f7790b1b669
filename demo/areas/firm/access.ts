import { regionByCode } from '#locale/regions.ts'
import type { ClientCompany, ExternalAccountant } from '#workspaces/month-end/firm/records.ts'
import type { Organization, Session, User } from '../../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../demo.ts'
import { findById } from '../../routes/requestValues.ts'
import { sessionsOf } from '../../sessions.ts'
import { findUser } from '../accounts/users.ts'

export const SAMPLE_FIRM = 'estudio-ferreyra'

/** The organizations that a user may enter: their own, followed by its clients. */
export const organizationsOf = statePerOwner(({ organization }: User, demo): Organization[] => [
  organization,
  ...demo.organizations.filter(({ sample }) => sample && organization.id === SAMPLE_FIRM),
])

export const findClient = (demo: Demo, { user }: Session, orgId: string) =>
  findById(organizationsOf(user, demo), orgId, 'esa empresa')

export function clientView(company: Organization, session: Session): ClientCompany {
  const { nombre: pais, moneda } = regionByCode(company.country)
  return { org_id: company.id, nombre: company.name, pais, moneda, actual: company === session.organization }
}

/**
 * Returns the users of other organizations who can enter the active company. Leaves out the signed-in user, who would
 * otherwise be able to revoke their own access.
 */
export const externalAccountantsOf = (demo: Demo, { user, organization }: Session) =>
  demo.users.filter(
    (other) =>
      other !== user && other.organization !== organization && organizationsOf(other, demo).includes(organization),
  )

export const accountantView = ({ username, name, organization }: User): ExternalAccountant => ({
  username,
  nombre: name,
  parent: organization.name,
})

export function inviteAccountant(demo: Demo, { organization }: Session, email: string) {
  const accountant =
    findUser(demo, email) ??
    rejectRequest(404, 'No encontramos a nadie con ese correo. Pedile que cree su cuenta en BRIVOK.')
  const companies = organizationsOf(accountant, demo)
  if (companies.includes(organization)) rejectRequest(409, 'Esa persona ya tiene acceso a esta empresa.')
  companies.push(organization)
  return accountant
}

export function revokeAccountant(demo: Demo, session: Session, username: string) {
  const accountant =
    externalAccountantsOf(demo, session).find((accountant) => accountant.username === username) ??
    rejectRequest(404, 'Ese contador ya no tiene acceso a esta empresa.')
  const companies = organizationsOf(accountant, demo)
  companies.splice(companies.indexOf(session.organization), 1)
  for (const open of sessionsOf(demo, accountant).filter((other) => other.organization === session.organization)) {
    Object.assign(open, { organization: accountant.organization, company: null })
  }
}
