// Which mail accounts send a company's invoices, and whether they are sent automatically.
import type { DeliveryLook, MailAccountStatus } from '#core/api/invoicing/mailRecords.ts'
import type { Session } from '../../accounts.ts'
import type { Issuer } from '../../company/trade/records.ts'
import { type Demo, rejectRequest, statePerOwner } from '../../demo.ts'
import type { Consent } from '../consent/createConsentPage.ts'
import { invoiceSendersOf } from '../mail/accounts.ts'
import { mailDataOf } from '../mail/mailData.ts'
import { createOauthClient } from './oauthClient.ts'

export const googleClientOf = statePerOwner(createOauthClient)

export const automaticMailOf = statePerOwner((_: Issuer): DeliveryLook & { autoSend: boolean } => ({
  autoSend: false,
  designId: null,
  note: '',
}))

/** Returns the Gmail account for invoices, or else the one that the user has connected on the mail page. */
export function gmailAccountOf(demo: Demo, { organization, user }: Session): MailAccountStatus['account'] {
  const own = invoiceSendersOf(organization, demo).invoicingGmail
  if (own) return { ...own, source: 'invoicing' }
  const email = mailDataOf(user, demo).mailboxes.get('google')
  return email ? { email, source: 'outgoing_mail' } : null
}

export function senderAddressOf(demo: Demo, session: Session): string | null {
  const { transactional } = invoiceSendersOf(session.organization, demo)
  return transactional?.active ? transactional.fromEmail : (gmailAccountOf(demo, session)?.email ?? null)
}

export const requireSender = (demo: Demo, session: Session) =>
  senderAddressOf(demo, session) ??
  rejectRequest(409, 'Conectá Gmail o un correo transaccional para enviar comprobantes.')

export function createGmailConsent(demo: Demo, { organization, user }: Session): Consent {
  if (!googleClientOf(demo, demo).hasSecret) rejectRequest(409, 'Google todavía no está habilitado para BRIVOK.')
  return {
    service: 'Gmail',
    purpose: 'enviar los comprobantes de tu empresa',
    allow() {
      invoiceSendersOf(organization, demo).invoicingGmail = { email: user.username }
      return '/facturacion-correo?result=ok'
    },
    cancelled: '/facturacion-correo?result=cancelado',
  }
}
