import { asNumber } from '#base/values.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { formatAnyDate, formatDateTime } from '#locale/formatDates.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { outgoingMailStateLabel } from '#messages/mailForm.ts'
import { pluralize } from '../shared/pluralize.ts'

const GREETING = /^(?:estimad[oa]s?|buenas (?:tardes|noches)|buenos d[ií]as|hola)[ ,;:!.-]+/i

const STATE_TONES = new Map<string, PillTone>([
  ['sent', 'ok'],
  ['provider_draft', 'ok'],
  ['review', 'warn'],
])

export const mailStateLabelAndTone = (state: string) => ({
  label: outgoingMailStateLabel(state) ?? state,
  tone: STATE_TONES.get(state) ?? 'neutral',
})

export const subjectOrPlaceholder = (subject?: string) => trimmedText(subject) || '(Sin asunto)'

export const lastChangedAt = ({ updatedAt, createdAt }: OutgoingMailDraft) => asNumber(updatedAt) ?? asNumber(createdAt)

/** Returns the time of a mail from today, or the date of an older mail. */
export function mailTimeLabel(instant: number | undefined, now = Date.now()): string {
  if (asNumber(instant) === undefined) return ''
  const [day = '', time = ''] = formatDateTime(instant).split(' ')
  return day === formatAnyDate(now) ? time : day
}

/** Returns the text without its greeting, because almost every mail begins with one. */
export function mailExcerpt(body: string): string {
  const text = body.replace(/\s+/g, ' ').trim()
  return text.replace(GREETING, '').trim() || text
}

/**
 * Returns the first letters of the domain, which names the company. The part before the @ is often just "pagos" or
 * "compras".
 */
export function recipientInitials(address: string): string {
  const text = address.trim()
  const [, local = '', domain = ''] = /^([^@]*)@?([^.]*)/.exec(text) ?? []
  const letters = (domain || local).replace(/[^a-z0-9]/gi, '')
  return (letters || text).slice(0, 2).toUpperCase() || '•'
}

/** Pass `hasNewText` if the text has changed since the user opened the mail. Then the summary contains it. */
export const formatSendSummary = (
  { to, cc, subject, attachments, body }: OutgoingMailDraft,
  from: string,
  hasNewText = false,
) =>
  [
    `Desde ${from}`,
    `Para: ${to.join(', ')}`,
    ...(cc.length ? [`Copias: ${cc.join(', ')}`] : []),
    `Asunto: ${trimmedText(subject)}`,
    attachments.length ? pluralize(attachments.length, 'adjunto', 'adjuntos') : 'Sin adjuntos',
    ...(hasNewText ? [`\nEl texto cambió mientras lo tenías abierto. Ahora dice:\n\n${trimmedText(body)}`] : []),
  ].join('\n')
