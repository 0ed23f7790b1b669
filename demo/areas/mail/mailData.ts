import type { MailSignature } from '#core/api/outgoingMailRecords.ts'
import type { User } from '../../accounts.ts'
import { type Demo, type DemoContext, statePerOwner } from '../../demo.ts'
import { requirePermission } from '../../routes/requirePermission.ts'
import { sampleDrafts, signatureOf } from './sampleDrafts.ts'

export const mailDataOf = statePerOwner((user: User, demo) => {
  const hasSampleMailbox = Boolean(user.organization.sample) && user.username === 'admin@demo.test'
  const signature: MailSignature = { text: hasSampleMailbox ? signatureOf(user) : '', autoAppend: true }
  return {
    /** The mail address at each connected provider. */
    mailboxes: new Map(hasSampleMailbox ? [['google', 'mariana@cruzdelsur.test']] : []),
    /** Newest first. */
    drafts: hasSampleMailbox ? sampleDrafts(demo, user) : [],
    signature,
  }
})

/** Returns the mail data of the user, who needs the permission to send mail. Routes change it in place. */
export const requireMailData = (demo: Demo, c: DemoContext) =>
  mailDataOf(requirePermission(c.var.session, 'enviar_correos').user, demo)

export type MailData = ReturnType<typeof requireMailData>
