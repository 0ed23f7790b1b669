import type {
  AttachableInvoice,
  MailAttachment,
  MailDraftPayload,
  MailSignature,
  MailTemplate,
  OutgoingMailDraft,
} from '#core/api/outgoingMailRecords.ts'
import { emptyMailForm, type MailForm, mailDraftToForm, mailFormToPayload } from '#messages/mailForm.ts'

/** The attached PDF of an invoice. `filled` holds the recipient and subject that were filled in from the invoice. */
type AddedPdf = MailAttachment & { filled?: Partial<Pick<MailForm, 'to' | 'subject'>> }

export type ComposeState = {
  /** Identifies this mail, so that a late response cannot change the next one. */
  key: string
  /** The draft that is being edited. Undefined for a new mail, a duplicate and a follow-up. */
  base?: OutgoingMailDraft
  form: MailForm
  extraAttachments: AddedPdf[]
  /** Pending while the PDF of an invoice is being requested. Resolves to whether it was attached. */
  attaching?: Promise<boolean>
  attachError?: string
}

export type DraftMode = 'edit' | 'duplicate' | 'followUp'
/** What the composer opens: a new mail, a saved draft, or a new mail based on an earlier one. */
export type ComposerStart = { mode: 'new'; template?: MailTemplate } | { mode: DraftMode; draft: OutgoingMailDraft }

/** Appends the signature, unless the text already contains it. */
export function addSignatureIfMissing(body: string, signature: string): string {
  const text = signature.trim()
  return !text || body.includes(text) ? body : `${body.trimEnd()}\n\n${text}`
}

/** Appends the signature only if the user has chosen to add it to every new mail. */
const appendSignature = (body: string, signature?: MailSignature) =>
  signature?.autoAppend ? addSignatureIfMissing(body, signature.text) : body

/** Replaces the text and, if the template has one, the subject. */
export const applyTemplateToForm = (form: MailForm, template?: MailTemplate, signature?: MailSignature): MailForm => ({
  ...form,
  subject: template?.subject || form.subject,
  body: appendSignature(template?.body ?? '', signature),
})

export function createInitialMailForm(start: ComposerStart, provider: string, signature?: MailSignature): MailForm {
  if (start.mode === 'new') return applyTemplateToForm(emptyMailForm(provider), start.template, signature)
  const form = mailDraftToForm(start.draft)
  if (start.mode !== 'followUp') return form
  const subject = /^re:/i.test(form.subject) ? form.subject : `Re: ${form.subject}`
  return { ...form, subject, body: appendSignature('', signature) }
}

export function isChanged({ base, form, extraAttachments, attaching }: ComposeState): boolean {
  const reference = base ? mailDraftToForm(base) : emptyMailForm(form.provider)
  const fields = Object.keys(reference) as Array<keyof MailForm>
  return Boolean(attaching) || extraAttachments.length > 0 || fields.some((name) => form[name] !== reference[name])
}

/** Whether a new mail still contains nothing but the automatic signature. */
export const isBlankMail = ({ base, form, extraAttachments, attaching }: ComposeState, signature?: MailSignature) =>
  !base &&
  !attaching &&
  extraAttachments.length === 0 &&
  !`${form.to}${form.cc}${form.subject}${form.body.replace(signature?.text.trim() ?? '', '')}`.trim()

/** Attaches the PDF of an invoice, which also fills in the recipient and the subject if they are empty. */
export function addInvoicePdf(state: ComposeState, invoice: AttachableInvoice, pdf: MailAttachment): ComposeState {
  const { base, form, extraAttachments } = state
  const isAttached = [...(base?.attachments ?? []), ...extraAttachments].some(({ id }) => id === pdf.id)
  const filled = {
    ...(!form.to.trim() && invoice.customerEmail && { to: invoice.customerEmail }),
    ...(!form.subject.trim() && { subject: `${invoice.label} ${invoice.number}` }),
  }
  return {
    ...state,
    form: { ...form, ...filled },
    extraAttachments: isAttached ? extraAttachments : [...extraAttachments, { ...pdf, filled }],
  }
}

/**
 * Removes an attachment, and also the recipient and subject that were filled in from its invoice. Otherwise the next
 * invoice could be sent to the wrong customer. Typed values stay.
 */
export function removeMailAttachment(state: ComposeState, id: string): ComposeState {
  const { form, extraAttachments } = state
  const { to, subject } = extraAttachments.find((attachment) => attachment.id === id)?.filled ?? {}
  return {
    ...state,
    form: { ...form, to: form.to === to ? '' : form.to, subject: form.subject === subject ? '' : form.subject },
    extraAttachments: extraAttachments.filter((attachment) => attachment.id !== id),
  }
}

/** Whether the draft was changed, sent or discarded elsewhere since the user began to edit it. */
export const isDraftOutdated = ({ base }: ComposeState, drafts: OutgoingMailDraft[]) =>
  base !== undefined &&
  !drafts.some(({ id, version, state }) => id === base.id && version <= base.version && state === 'draft')

/** Returns the data that saves the mail as a new draft instead of changing its old one. The attachments are kept. */
export const toNewDraftPayload = ({ draft, version, ...mail }: MailDraftPayload): MailDraftPayload => mail

export function toDraftPayload({ base, form, extraAttachments }: ComposeState): MailDraftPayload {
  const payload = mailFormToPayload(form, base)
  const attachments = [...new Set([...(payload.attachments ?? []), ...extraAttachments.map(({ id }) => id)])]
  return attachments.length ? { ...payload, attachments } : payload
}

/** Compares texts without surrounding spaces, because the server may have trimmed them. */
const haveSameTexts = (a: string[], b: string[]) =>
  a.length === b.length && a.every((text, index) => text.trim() === b[index]?.trim())

/** Finds the draft that a save has created or changed, if the response to that save was lost. */
export function findSavedDraft(
  payload: MailDraftPayload,
  previousDrafts: OutgoingMailDraft[],
  currentDrafts: OutgoingMailDraft[],
) {
  const { draft, version, provider, to, cc, subject, body, attachments = [] } = payload
  const isNewer = (candidate: OutgoingMailDraft) =>
    draft
      ? candidate.id === draft && candidate.version !== version
      : !previousDrafts.some(({ id }) => id === candidate.id)
  return currentDrafts.find(
    (candidate) =>
      isNewer(candidate) &&
      candidate.provider === provider &&
      haveSameTexts([subject, body, ...to], [candidate.subject, candidate.body, ...candidate.to]) &&
      haveSameTexts(cc, candidate.cc) &&
      haveSameTexts(
        attachments,
        candidate.attachments.map(({ id }) => id),
      ),
  )
}
