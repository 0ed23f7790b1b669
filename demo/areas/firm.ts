import type { AccountingFirm, FirmCompany } from '#core/api/organizations.ts'
import type { Organisation, User } from '../accounts.ts'
import { type Demo, refuse, stateOf } from '../demo.ts'
import { adminSession, newOrganisation, textFields } from './accounts/users.ts'

const MOST_COMPANIES = 25
const SAMPLE_FIRM = 'estudio-ferreyra'

/** The organisations that a user may enter: their own, then its clients. */
const companiesOf = stateOf(({ organisation }: User, demo): Organisation[] => [
  organisation,
  ...demo.organisations.filter(({ sample }) => sample && organisation.id === SAMPLE_FIRM),
])

const entryOf = ({ id, name }: Organisation): FirmCompany => ({ org_id: id, nombre: name })

export default function firm(demo: Demo) {
  demo.api.get('/estudio', (c) => {
    const { user, organisation } = c.var.session
    const empresas = companiesOf(user, demo).map((company) => ({
      ...entryOf(company),
      actual: company === organisation,
    }))
    return c.json<AccountingFirm>({ empresas, tope: MOST_COMPANIES })
  })

  demo.api.post('/estudio/empresas', async (c) => {
    const { user } = adminSession(c)
    const companies = companiesOf(user, demo)
    const company = newOrganisation((await textFields(c, 'nombre')).nombre, user.organisation.country)
    if (user.guest) refuse(403, 'Creá tu cuenta para sumar empresas.')
    if (company.name.length < 2 || company.name.length > 80)
      refuse(400, 'El nombre tiene que tener entre 2 y 80 caracteres.')
    if (companies.some(({ name }) => name === company.name)) refuse(409, 'Ya tenés una empresa con ese nombre.')
    if (companies.length >= MOST_COMPANIES) refuse(409, `Podés tener hasta ${MOST_COMPANIES} empresas.`)
    companies.push(company)
    demo.organisations.push(company)
    return c.json(entryOf(company))
  })

  demo.api.post('/estudio/cambiar', async (c) => {
    const { org_id } = await textFields(c, 'org_id')
    const { session } = c.var
    session.organisation =
      companiesOf(session.user, demo).find(({ id }) => id === org_id) ?? refuse(404, 'No encontramos esa empresa.')
    session.company = null
    return c.json({ ok: true })
  })
}
