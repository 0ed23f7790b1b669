import { asText } from '#base/values.ts'
import type { InboxGoogleState, SenderGoogleState, ServiceEmailSettings } from '#core/api/systemRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { sendMail } from '../../mailbox.ts'
import { parseBody } from '../../routes/requestValues.ts'
import { requireSystemAdminSession } from '../accounts/users.ts'
import { createConsentPage } from '../consent/createConsentPage.ts'
import { parseMailAddress } from '../invoicing/mailInput.ts'
import { googleClientOf } from '../invoicing/senders.ts'
import { serviceMailOf } from './serviceMail.ts'

type ServiceMail = ReturnType<typeof serviceMailOf>

const GOOGLE_ACCOUNTS = [
  {
    route: '/system/service-email/google/start',
    account: 'senderAccount',
    purpose: 'enviar los correos del servicio desde',
    back: '/email-sender-connected?',
  },
  {
    route: '/system/inbox-google/start',
    account: 'inboxAccount',
    purpose: 'crear las bandejas del dominio con',
    back: '/email-sender-connected?bandejas=1&',
  },
] as const

const canSendMail = ({ settings: { provider, senderEmail }, hasKey, senderAccount }: ServiceMail) =>
  provider === 'resend' ? hasKey : Boolean(senderAccount) && senderAccount === senderEmail

const parseOptionalMailAddress = (sent: unknown) => (asText(sent).trim() ? parseMailAddress(sent) : '')

export function addServiceMailRoutes(demo: Demo) {
  const isGoogleEnabled = () => googleClientOf(demo, demo).hasSecret
  function requireServiceMail(c: DemoContext) {
    requireSystemAdminSession(c)
    return serviceMailOf(demo, demo)
  }

  demo.api.get('/system/service-email', (c) => {
    const mail = requireServiceMail(c)
    const state = { ready: canSendMail(mail), publicUrlReady: true, hasKey: mail.hasKey }
    return c.json<ServiceEmailSettings>({ ...mail.settings, ...state })
  })

  demo.api.put('/system/service-email', async (c) => {
    const mail = requireServiceMail(c)
    const sent = await parseBody(c)
    const provider = sent.provider === 'resend' ? 'resend' : 'google'
    const hasKey = mail.hasKey || Boolean(asText(sent.apiKey).trim())
    if (provider === 'resend' && !hasKey) rejectRequest(400, 'Falta la clave de envío.')
    mail.settings = {
      provider,
      senderName: asText(sent.senderName).trim() || rejectRequest(400, 'Falta el nombre del remitente.'),
      senderEmail: parseMailAddress(sent.senderEmail),
      replyTo: parseOptionalMailAddress(sent.replyTo),
      sendAs: parseOptionalMailAddress(sent.sendAs),
      signatureName: asText(sent.signatureName).trim(),
      signatureRole: asText(sent.signatureRole).trim(),
      onboardingEnabled: sent.onboardingEnabled === true,
    }
    mail.hasKey = hasKey
    return c.json({ ok: true })
  })

  demo.api.post('/system/service-email/test', (c) => {
    const mail = requireServiceMail(c)
    if (!canSendMail(mail)) rejectRequest(409, 'Falta configurar el envío.')
    const { provider, sendAs, senderEmail, signatureName, signatureRole } = mail.settings
    const from = (provider === 'google' && sendAs) || senderEmail
    const to = c.var.session.user.username
    const text = `Así llegan los correos del servicio.\n\n${signatureName}\n${signatureRole}`.trim()
    sendMail(demo, { from, to, subject: 'Correo de prueba de BRIVOK', text })
    return c.json({ to, expectedFrom: from })
  })

  demo.api.get('/system/service-email/google', (c) =>
    c.json<SenderGoogleState>({ email: requireServiceMail(c).senderAccount, available: isGoogleEnabled() }),
  )

  demo.api.delete('/system/service-email/google', (c) => {
    requireServiceMail(c).senderAccount = ''
    return c.json({ ok: true })
  })

  demo.api.get('/system/inbox-google', (c) => {
    const email = requireServiceMail(c).inboxAccount
    return c.json<InboxGoogleState>({ email, ready: Boolean(email) })
  })

  for (const { route, account, purpose, back } of GOOGLE_ACCOUNTS) {
    demo.api.post(route, async (c) => {
      const mail = requireServiceMail(c)
      const email = parseMailAddress((await parseBody(c)).email)
      if (!isGoogleEnabled()) rejectRequest(409, 'Google todavía no está habilitado para BRIVOK.')
      function allow() {
        mail[account] = email
        return `${back}result=ok`
      }
      const consent = { service: 'Google', purpose: `${purpose} ${email}`, allow, cancelled: `${back}result=cancelado` }
      return c.json(createConsentPage(demo, c.var.session, consent))
    })
  }
}
