import type { AccountingFirm, FirmCompany } from '#core/api/organizations.ts'
import type { Organization } from '../accounts.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { newOrganization, parseTextFields, requireAdminSession, requireConfirmedAdmin } from './accounts/users.ts'
import { accountantView, findClient, inviteAccountant, organizationsOf, revokeAccountant } from './firm/access.ts'
import { firmBoard } from './firm/board.ts'
import { firmFilings, setFilingState } from './firm/filings.ts'

const MAX_COMPANIES = 25

const toFirmCompany = ({ id, name }: Organization): FirmCompany => ({ org_id: id, nombre: name })

export default function addAccountingFirmRoutes(demo: Demo) {
  demo.api.get('/estudio', (c) => {
    const { user, organization } = c.var.session
    const empresas = organizationsOf(user, demo).map((company) => ({
      ...toFirmCompany(company),
      actual: company === organization,
    }))
    return c.json<AccountingFirm>({ empresas, tope: MAX_COMPANIES })
  })

  demo.api.post('/estudio/empresas', async (c) => {
    const { user } = requireAdminSession(c)
    const companies = organizationsOf(user, demo)
    const company = newOrganization((await parseTextFields(c, 'nombre')).nombre, user.organization.country)
    if (user.guest) rejectRequest(403, 'Creá tu cuenta para sumar empresas.')
    if (company.name.length < 2 || company.name.length > 80)
      rejectRequest(400, 'El nombre tiene que tener entre 2 y 80 caracteres.')
    if (companies.some(({ name }) => name === company.name)) rejectRequest(409, 'Ya tenés una empresa con ese nombre.')
    if (companies.length >= MAX_COMPANIES) rejectRequest(409, `Podés tener hasta ${MAX_COMPANIES} empresas.`)
    companies.push(company)
    demo.organizations.push(company)
    return c.json(toFirmCompany(company))
  })

  demo.api.post('/estudio/cambiar', async (c) => {
    const { org_id } = await parseTextFields(c, 'org_id')
    const { session } = c.var
    session.organization = findClient(demo, session, org_id)
    session.company = null
    return c.json({ ok: true })
  })

  demo.api.get('/estudio/tablero', (c) => c.json(firmBoard(demo, requirePermission(c.var.session, 'ver_facturacion'))))

  demo.api.get('/estudio/obligaciones', (c) =>
    c.json(firmFilings(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query('periodo') ?? '')),
  )

  demo.api.post('/estudio/obligaciones', async (c) => {
    const { text } = await parseEditForm(c)
    setFilingState(
      demo,
      findClient(demo, c.var.session, text('org_id')),
      text('periodo'),
      text('clave'),
      text('estado'),
    )
    return c.json({ ok: true })
  })

  demo.api.post('/estudio/invitar-contador', async (c) => {
    const accountant = inviteAccountant(demo, requireConfirmedAdmin(c), (await parseTextFields(c, 'email')).email)
    return c.json({ contador: accountantView(accountant) })
  })

  demo.api.post('/estudio/revocar-contador', async (c) => {
    revokeAccountant(demo, requireAdminSession(c), (await parseTextFields(c, 'username')).username)
    return c.json({ ok: true })
  })
}
