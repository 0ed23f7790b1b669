import { regionByCode } from '#locale/regions.ts'
import type { ClientCompany, ExternalAccountant } from '#workspaces/month-end/firm/records.ts'
import type { Organisation, Session, User } from '../../accounts.ts'
import { type Demo, rejectRequest, stateOf } from '../../demo.ts'
import { findById } from '../../routes/requestValues.ts'
import { sessionsOf } from '../../sessions.ts'
import { findUser } from '../accounts/users.ts'

export const SAMPLE_FIRM = 'estudio-ferreyra'

/** The organisations that a user may enter: their own, followed by its clients. */
export const organisationsOf = stateOf(({ organisation }: User, demo): Organisation[] => [
  organisation,
  ...demo.organisations.filter(({ sample }) => sample && organisation.id === SAMPLE_FIRM),
])

export const findClient = (demo: Demo, { user }: Session, orgId: string) =>
  findById(organisationsOf(user, demo), orgId, 'esa empresa')

export function clientView(company: Organisation, session: Session): ClientCompany {
  const { nombre: pais, moneda } = regionByCode(company.country)
  return { org_id: company.id, nombre: company.name, pais, moneda, actual: company === session.organisation }
}

/**
 * Returns the users of other organisations who can enter the active company. Leaves out the signed-in user, who would
 * otherwise be able to revoke their own access.
 */
export const accountantsOf = (demo: Demo, { user, organisation }: Session) =>
  demo.users.filter(
    (other) =>
      other !== user && other.organisation !== organisation && organisationsOf(other, demo).includes(organisation),
  )

export const accountantView = ({ username, name, organisation }: User): ExternalAccountant => ({
  username,
  nombre: name,
  parent: organisation.name,
})

export function inviteAccountant(demo: Demo, { organisation }: Session, email: string) {
  const accountant =
    findUser(demo, email) ??
    rejectRequest(404, 'No encontramos a nadie con ese correo. Pedile que cree su cuenta en BRIVOK.')
  const companies = organisationsOf(accountant, demo)
  if (companies.includes(organisation)) rejectRequest(409, 'Esa persona ya tiene acceso a esta empresa.')
  companies.push(organisation)
  return accountant
}

export function revokeAccountant(demo: Demo, session: Session, username: string) {
  const accountant =
    accountantsOf(demo, session).find((accountant) => accountant.username === username) ??
    rejectRequest(404, 'Ese contador ya no tiene acceso a esta empresa.')
  const companies = organisationsOf(accountant, demo)
  companies.splice(companies.indexOf(session.organisation), 1)
  for (const open of sessionsOf(demo, accountant).filter((other) => other.organisation === session.organisation)) {
    Object.assign(open, { organisation: accountant.organisation, company: null })
  }
}
