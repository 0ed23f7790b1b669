import { expect, test } from 'vitest'
import { emptyMailForm, filterOutgoingMail, mailDraftToForm } from '#messages/mailForm.ts'
import { fileKindBadge } from './attachments/files.ts'
import {
  addInvoicePdf,
  addSignatureIfMissing,
  createInitialMailForm,
  findSavedDraft,
  isChanged,
  toDraftPayload,
} from './composer/composition.ts'
import { addSuggestedRecipient, suggestRecipients } from './composer/recipients.ts'
import { INVOICE, REMINDER, SENT } from './mail.fixture.ts'
import { mailExcerpt, mailTimeLabel, recipientInitials } from './mailLabels.ts'

const blank = { key: 'new', form: emptyMailForm('microsoft'), extraAttachments: [] }
const edited = { ...blank, base: REMINDER, form: mailDraftToForm(REMINDER) }
const PDF = { id: 'pdf', name: 'Factura.pdf' }

test.each([
  ['all', ' JEFA ', ['d1']],
  ['all', 'saldo</b>', []],
  ['sent', '', ['d2', 'provider_draft']],
  ['review', 'pedido', ['sending', 'review']],
  ['invoicing', '', []],
] as const)('the mails in the view %s with the search "%s"', (view, search, ids) => {
  const others = ['provider_draft', 'sending', 'review'].map((state) => ({ ...SENT, id: state, state }))
  expect(filterOutgoingMail([REMINDER, SENT, ...others], view, search).map(({ id }) => id)).toEqual(ids)
})

test('the excerpt, initials, time and file type of a mail in the list', () => {
  const bodies = ['Buenos dias:\n\n va  esto', 'Hola', 'Hola!', 'Holanda exporta']
  expect(bodies.map(mailExcerpt)).toEqual(['va esto', 'Hola', 'Hola!', 'Holanda exporta'])
  const addresses = ['pagos@l-a.test', 'ana@.test', 'Sin destinatario', 'ñ@', ' ']
  expect(addresses.map(recipientInitials)).toEqual(['LA', 'AN', 'SI', 'Ñ@', '•'])
  const at = (day: number, hour: number) => new Date(2026, 5, day, hour, 5).getTime()
  const labels = [at(18, 0), at(17, 23), Number.NaN].map((instant) => mailTimeLabel(instant, at(18, 12)))
  expect(labels).toEqual(['00:05', '17/06/2026', ''])
  expect(['a.docx ', 'a.markdown', 'LEEME'].map(fileKindBadge)).toEqual(['DOCX', 'ARCHIVO', 'ARCHIVO'])
})

test('a signature is added only once, only to new texts, and automatically only if the user wants it', () => {
  const signature = { text: ' Ana\n', autoAppend: true }
  expect([' ', 'Hola \n', 'Hola\nAna'].map((body) => addSignatureIfMissing(body, signature.text))).toEqual([
    '\n\nAna',
    'Hola\n\nAna',
    'Hola\nAna',
  ])
  expect(createInitialMailForm({ mode: 'new' }, 'google', { ...signature, autoAppend: false }).body).toBe('')
  expect(createInitialMailForm({ mode: 'duplicate', draft: SENT }, 'google', signature).body).toBe(SENT.body)
  const followUp = (subject: string) =>
    createInitialMailForm({ mode: 'followUp', draft: { ...SENT, subject } }, 'x', signature)
  expect(followUp('Pedido')).toMatchObject({ provider: 'google', subject: 'Re: Pedido', body: '\n\nAna' })
  expect(followUp('RE: Pedido').subject).toBe('RE: Pedido')
})

test('attaching an invoice fills only empty fields, adds its PDF only once, and counts as a change', () => {
  const fresh = addInvoicePdf(addInvoicePdf(blank, INVOICE, PDF), INVOICE, PDF)
  expect(toDraftPayload(fresh)).toMatchObject({
    to: ['pagos@hotel.test'],
    subject: 'Factura A 00003-00000012',
    attachments: ['pdf'],
  })
  const added = addInvoicePdf(edited, INVOICE, PDF)
  expect(toDraftPayload(added)).toMatchObject({
    to: REMINDER.to,
    subject: REMINDER.subject,
    attachments: ['f1', 'pdf'],
  })
  expect([blank, edited, added].map(isChanged)).toEqual([false, false, true])
  expect(toDraftPayload(blank)).not.toHaveProperty('attachments')
})

test('after a lost response, the saved draft is found by its content, and not confused with an older duplicate', () => {
  const olderDuplicate = { ...REMINDER, attachments: [] }
  const copy = toDraftPayload({ ...blank, form: mailDraftToForm(olderDuplicate) })
  const stored = (version: number) => findSavedDraft(toDraftPayload(edited), [REMINDER], [{ ...REMINDER, version }])
  expect(findSavedDraft(copy, [olderDuplicate], [olderDuplicate])).toBeUndefined()
  expect(findSavedDraft(copy, [olderDuplicate], [{ ...olderDuplicate, id: 'd7' }, olderDuplicate])?.id).toBe('d7')
  expect([stored(3)?.id, stored(4)?.id]).toEqual([undefined, 'd1'])
})

const CONTACTS = [
  { email: 'ana@sur.com.ar', name: 'Ana Paz' },
  { email: 'mariana@sur.com.ar', name: '' },
]

test.each([
  ['pa', 'ana@sur.com.ar'],
  ['x@y.test; ana@sur.com', 'x@y.test, ana@sur.com.ar'],
  ['ana@sur.com.ar', 'ana@sur.com.ar, mariana@sur.com.ar'],
  ['mariana@sur.com.ar,', 'mariana@sur.com.ar, ana@sur.com.ar'],
])('choosing the first suggestion for "%s" results in "%s"', (typed, result) => {
  const [first] = suggestRecipients(typed, CONTACTS)
  expect(addSuggestedRecipient(typed, first?.email ?? '', CONTACTS)).toBe(result)
})
