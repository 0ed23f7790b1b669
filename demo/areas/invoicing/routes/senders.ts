import { asRecord, asText } from '#base/values.ts'
import type {
  DeliverySettings,
  MailAccountStatus,
  MailPlatformSettings,
  TransactionalMailSettings,
} from '#core/api/invoicing/mailRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../../demo.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { requireSystemAdminSession } from '../../accounts/users.ts'
import { invoiceSendersOf } from '../../mail/accounts.ts'
import { PENDING_STATES } from '../delivery.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { parseMailAddress, parseMailOptions, requireConfirmation } from '../mailInput.ts'
import { saveOauthClient } from '../oauthClient.ts'
import { automaticMailOf, gmailAccountOf, googleClientOf, requireSender, senderAddressOf } from '../senders.ts'

export default function addInvoiceSenderRoutes(demo: Demo) {
  const connectionContext = (c: DemoContext) => invoicingContext(demo, c, 'conexiones', 'enviar_facturas')
  const googleClient = (c: DemoContext) => requireSystemAdminSession(c) && googleClientOf(demo, demo)

  demo.api.get('/invoicing/mail', (c) =>
    c.json<MailAccountStatus>({
      account: gmailAccountOf(demo, invoicingContext(demo, c).session),
      available: googleClientOf(demo, demo).hasSecret,
    }),
  )

  demo.api.delete('/invoicing/mail', (c) => {
    const { session, trade } = connectionContext(c)
    const accounts = invoiceSendersOf(session.organization, demo)
    accounts.invoicingGmail = null
    const stopped = accounts.transactional?.active
      ? []
      : trade.deliveries.filter(({ state }) => PENDING_STATES.includes(state))
    for (const delivery of stopped) delivery.state = 'cancelled'
    return c.json({ ok: true })
  })

  demo.api.get('/invoicing/mail/platform', (c) =>
    c.json<MailPlatformSettings>({ ...googleClient(c), callback: new URL('/api/mail/callback', c.req.url).href }),
  )

  demo.api.put('/invoicing/mail/platform', async (c) => c.json(saveOauthClient(googleClient(c), await parseBody(c))))

  demo.api.get('/invoicing/mail/transactional', (c) => {
    const { organization } = invoicingContext(demo, c, 'conexiones').session
    return c.json<TransactionalMailSettings>(
      invoiceSendersOf(organization, demo).transactional ?? { configured: false },
    )
  })

  // The access is checked but not stored, because nothing here would use it.
  demo.api.put('/invoicing/mail/transactional', async (c) => {
    const accounts = invoiceSendersOf(connectionContext(c).session.organization, demo)
    const sent = await parseBody(c)
    const provider = sent.provider === 'resend' ? 'resend' : 'smtp'
    const { apiKey, host, port, user, pass } = asRecord(sent[provider])
    if (!(provider === 'resend' ? apiKey : host && port && user && pass))
      rejectRequest(400, 'Completá los datos de acceso.')
    const sender = { provider, fromEmail: parseMailAddress(sent.fromEmail), fromName: asText(sent.fromName).trim() }
    accounts.transactional = { ...sender, configured: true, active: sent.active === true }
    return c.json(accounts.transactional)
  })

  demo.api.get('/invoicing/issuers/:id/delivery', (c) => {
    const { issuer, session } = invoicingContext(demo, c)
    return c.json<DeliverySettings>({
      ...automaticMailOf(issuer(c.req.param('id')), demo),
      sender: senderAddressOf(demo, session),
    })
  })

  demo.api.put('/invoicing/issuers/:id/delivery', async (c) => {
    const { issuer, session, company } = connectionContext(c)
    requirePermission(session, 'exportar')
    const sent = await parseBody(c)
    const autoSend = sent.autoSend === true
    if (autoSend) {
      requireConfirmation(sent)
      requireSender(demo, requirePermission(session, 'automatizar'))
    }
    return c.json(
      Object.assign(automaticMailOf(issuer(c.req.param('id')), demo), { autoSend, ...parseMailOptions(company, sent) }),
    )
  })
}
