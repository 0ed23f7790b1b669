import type {
  AttachableInvoice,
  MailAttachment,
  MailDraftPayload,
  MailSignature,
  MailTemplate,
  OutgoingMailDraft,
} from '#core/api/outgoingMailRecords.ts'
import { emptyMailForm, type MailForm, mailDraftToForm, mailFormToPayload } from '#messages/mailForm.ts'

/** The PDF of an invoice, with what it has filled into the form. */
type AddedPdf = MailAttachment & { filled?: Partial<Pick<MailForm, 'to' | 'subject'>> }

export type ComposeState = {
  /** Tells this mail from the next one, for answers that come late. */
  key: string
  /** The draft being edited; a new mail, a duplicate and a follow-up have none. */
  base?: OutgoingMailDraft
  form: MailForm
  extraAttachments: AddedPdf[]
  /** An invoice's PDF is on its way. It settles with whether it came. */
  attaching?: Promise<boolean>
  attachError?: string
}

export type DraftMode = 'edit' | 'duplicate' | 'followUp'
export type Opening = { mode: 'new'; template?: MailTemplate } | { mode: DraftMode; draft: OutgoingMailDraft }

/** Never twice. */
export function withSignature(body: string, signature: string): string {
  const text = signature.trim()
  return !text || body.includes(text) ? body : `${body.trimEnd()}\n\n${text}`
}

const appendSignature = (body: string, signature?: MailSignature) =>
  signature?.autoAppend ? withSignature(body, signature.text) : body

const withTemplate = (form: MailForm, template?: MailTemplate, signature?: MailSignature): MailForm => ({
  ...form,
  subject: template?.subject || form.subject,
  body: appendSignature(template?.body ?? '', signature),
})

/** What was typed stays, above the template, and so does a subject. One that was only tried gives way to the next. */
export function insertTemplate(form: MailForm, template: MailTemplate, all: MailTemplate[], signature?: MailSignature) {
  const subject = form.subject.trim()
  const isOwnSubject = Boolean(subject) && !all.some((one) => one.subject.trim() === subject)
  const text = signature?.text.trim() ?? ''
  const body = form.body.trimEnd()
  const isSigned = Boolean(text) && body.endsWith(text)
  const typed = (isSigned ? body.slice(0, -text.length) : body).trim()
  const next = { ...withTemplate(form, template, signature), ...(isOwnSubject && { subject: form.subject }) }
  if (!typed || all.some((one) => one.body.trim() === typed)) return next
  const joined = `${typed}\n\n${template.body}`
  return { ...next, body: isSigned ? withSignature(joined, text) : appendSignature(joined, signature) }
}

export function openingForm(opening: Opening, provider: string, signature?: MailSignature): MailForm {
  if (opening.mode === 'new') return withTemplate(emptyMailForm(provider), opening.template, signature)
  const form = mailDraftToForm(opening.draft)
  if (opening.mode !== 'followUp') return form
  const subject = /^re:/i.test(form.subject) ? form.subject : `Re: ${form.subject}`
  return { ...form, subject, body: appendSignature('', signature) }
}

export function isChanged({ base, form, extraAttachments, attaching }: ComposeState): boolean {
  const reference = base ? mailDraftToForm(base) : emptyMailForm(form.provider)
  const fields = Object.keys(reference) as Array<keyof MailForm>
  return Boolean(attaching) || extraAttachments.length > 0 || fields.some((name) => form[name] !== reference[name])
}

/** It holds nothing but what it opened with. */
export const isBlank = ({ base, form, extraAttachments, attaching }: ComposeState, signature?: MailSignature) =>
  !base &&
  !attaching &&
  extraAttachments.length === 0 &&
  !`${form.to}${form.cc}${form.subject}${form.body.replace(signature?.text.trim() ?? '', '')}`.trim()

/** The invoice also fills the recipient and the subject, where they are empty. */
export function withInvoicePdf(state: ComposeState, invoice: AttachableInvoice, pdf: MailAttachment): ComposeState {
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

/** What it has filled in goes with it, or the next invoice would be sent to its customer. What was typed stays. */
export function withoutAttachment(state: ComposeState, id: string): ComposeState {
  const { form, extraAttachments } = state
  const { to, subject } = extraAttachments.find((one) => one.id === id)?.filled ?? {}
  return {
    ...state,
    form: { ...form, to: form.to === to ? '' : form.to, subject: form.subject === subject ? '' : form.subject },
    extraAttachments: extraAttachments.filter((one) => one.id !== id),
  }
}

/** The draft being edited was changed, sent or discarded elsewhere since the edit began. */
export const isOutdated = ({ base }: ComposeState, drafts: OutgoingMailDraft[]) =>
  base !== undefined &&
  !drafts.some(({ id, version, state }) => id === base.id && version <= base.version && state === 'draft')

/** The same mail with all its attachments, as a draft of its own. */
export const asNewDraft = ({ draft, version, ...mail }: MailDraftPayload): MailDraftPayload => mail

export function payloadOf({ base, form, extraAttachments }: ComposeState): MailDraftPayload {
  const payload = mailFormToPayload(form, base)
  const attachments = [...new Set([...(payload.attachments ?? []), ...extraAttachments.map(({ id }) => id)])]
  return attachments.length ? { ...payload, attachments } : payload
}

/** Of a server that may have trimmed the texts. */
const hasSameTexts = (a: string[], b: string[]) =>
  a.length === b.length && a.every((text, at) => text.trim() === b[at]?.trim())

/** The draft that a save has made or changed, though its answer was lost. */
export function findSavedDraft(payload: MailDraftPayload, before: OutgoingMailDraft[], now: OutgoingMailDraft[]) {
  const { draft, version, provider, to, cc, subject, body, attachments = [] } = payload
  const isNewer = (one: OutgoingMailDraft) =>
    draft ? one.id === draft && one.version !== version : !before.some(({ id }) => id === one.id)
  return now.find(
    (one) =>
      isNewer(one) &&
      one.provider === provider &&
      hasSameTexts([subject, body, ...to], [one.subject, one.body, ...one.to]) &&
      hasSameTexts(cc, one.cc) &&
      hasSameTexts(
        attachments,
        one.attachments.map(({ id }) => id),
      ),
  )
}
