import type { TransactionalSender } from '#core/api/invoicing/mailRecords.ts'
import type { OutgoingMailStatus } from '#core/api/outgoingMailRecords.ts'
import type { Organization } from '../../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../demo.ts'
import { createConsentPage } from '../consent/createConsentPage.ts'
import { requireMailData } from './mailData.ts'

const PROVIDERS = [
  { id: 'google', name: 'Gmail', available: true },
  { id: 'microsoft', name: 'Outlook', available: true },
]

export const parseProvider = (id: unknown) =>
  PROVIDERS.find((provider) => provider.id === id) ?? rejectRequest(400, 'Elegí Gmail u Outlook.')

type InvoiceSenders = {
  invoicingGmail: { email: string } | null
  transactional: (TransactionalSender & { configured: true }) | null
}

/** The mail accounts that send a company's invoices. */
export const invoiceSendersOf = statePerOwner(
  ({ sample }: Organization): InvoiceSenders => ({
    invoicingGmail: sample ? { email: 'facturacion@cruzdelsur.test' } : null,
    transactional: null,
  }),
)

export function addMailAccountRoutes(demo: Demo) {
  demo.api.get('/outgoing-mail/status', (c) =>
    c.json<OutgoingMailStatus>({
      accounts: [...requireMailData(demo, c).mailboxes].map(([provider, email]) => ({ provider, email })),
      providers: PROVIDERS,
      ...invoiceSendersOf(c.var.session.organization, demo),
    }),
  )

  demo.api.post('/outgoing-mail/accounts/:provider', (c) => {
    const { session } = c.var
    const { mailboxes } = requireMailData(demo, c)
    const { id, name: service } = parseProvider(c.req.param('provider'))
    function allow() {
      mailboxes.set(id, session.user.username)
      return '/correo?conexion=ok'
    }
    const purpose = 'enviar los correos que confirmes y guardar borradores en tu cuenta'
    return c.json(
      createConsentPage(demo, session, { service, purpose, allow, cancelled: '/correo?conexion=cancelada' }),
    )
  })

  demo.api.delete('/outgoing-mail/accounts/:provider', (c) => {
    requireMailData(demo, c).mailboxes.delete(parseProvider(c.req.param('provider')).id)
    return c.json({ ok: true })
  })
}
