/*
 * Builds the mails a sample user starts with from the company's invoices and suppliers, and stores
 * the files attached to them. Overdue invoices become payment reminders, fixed samples add the
 * states and attachments that the reminders lack, and a large demo is filled up with further
 * reminders. A last pass gives the samples their ids, defaults, ages and signature. The silent
 * address and its error text are shared with the code that delivers mails.
 */
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { HOUR_MS } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { User } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { openCents } from '../../company/trade/calculations.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import type { Demo } from '../../demo.ts'
import { sampleUploads } from '../../files/sampleUploads.ts'
import { storeFile } from '../../files/storedFiles.ts'
import { drawLandscape } from '../../files/write/landscape.ts'
import { writeLetter } from '../../files/write/letter.ts'
import { invoiceName } from '../invoicing/invoicePdf.ts'
import { storeInvoicePdf } from './invoices.ts'

/** The provider never says whether a mail to this address was sent. */
export const SILENT_ADDRESS = 'pagos@sinrespuesta.test'
export const UNCONFIRMED =
  'No sabemos si este correo salió. Fijate en «Enviados» de tu cuenta antes de mandarlo de nuevo.'

const DRAFTS_WHEN_LARGE = 2000

/**
 * A sample states only what differs from the defaults that sampleDrafts fills in at the end.
 */
type Sample = Pick<OutgoingMailDraft, 'to' | 'subject' | 'body'> & Partial<OutgoingMailDraft>

/**
 * Must not contain a blank line. The signature detection splits a mail at blank lines and takes
 * the last part, so it would find only the end of such a signature.
 */
export const signatureOf = ({ name, organization }: User) => `Saludos,\n${name}\nAdministración · ${organization.name}`

export const overdueReminder = (invoice: Invoice, owedCents = openCents(invoice)): Sample => ({
  to: [invoice.customer.email],
  subject: `Saldo pendiente de la ${invoiceName(invoice)}`,
  body: `Hola, les recordamos que la ${invoiceName(invoice)} venció el ${formatDate(invoice.due)} y tiene un saldo de ${formatCents(owedCents, invoice.currency)}.\n\nSi ya la pagaron, ¿nos mandan el comprobante así la damos por cancelada?`,
})

/** Returns a draft in every state, and an attachment of every kind. */
export function sampleDrafts(demo: Demo, user: User): OutgoingMailDraft[] {
  const { trade } = companyOf(user.organization, demo)
  const today = demo.today()
  // An invoice due today is not overdue yet. The filter returns a new array, so reversing it does
  // not disturb the company's list.
  const overdue = trade.invoices
    .filter((invoice) => isBilled(invoice) && invoice.customer.email && invoice.due < today && openCents(invoice) > 0)
    .reverse()
  const storeAttachment = (id: string, name: string, content: Uint8Array) =>
    storeFile(demo, user, `adjunto-${id}`, name, content)
  const terms = writeLetter('Condiciones de compra', ['Entrega en el depósito central, de 8 a 14.', 'Pago a 30 días.'])
  // One state per overdue invoice, in this order; 'review' and 'sending' come from the fixed
  // samples below. The signature detection needs at least two sent mails with the same ending.
  const states = ['draft', 'sent', 'sent', 'provider_draft', 'sent']

  // The first reminder, a draft, goes to the top of the list and the others to its end. With fewer
  // than five overdue invoices the last states go unused, and with none 'first' is undefined and
  // gets left out.
  const [first, ...reminders] = overdue.slice(0, states.length).map((invoice, index) => ({
    ...overdueReminder(invoice),
    state: states[index],
    attachments: [storeInvoicePdf(demo, user, invoice)],
  }))
  // No timer is started for the sample in the state 'sending', so it stays there.
  const samples: Sample[] = [
    ...(first ? [first] : []),
    {
      to: trade.suppliers.slice(0, 3).map(({ email }) => email),
      cc: ['compras@cruzdelsur.test'],
      subject: 'Pedido de precios para el próximo trimestre',
      body: 'Buenas tardes:\n\nEstamos armando las compras del trimestre. Van el conteo del depósito, la última cotización, la imagen para los envases y nuestras condiciones.\n\n¿Nos pasan precios y plazos de entrega esta semana?',
      attachments: [
        ...sampleUploads(trade).map(({ id, name, bytes }) => storeAttachment(id, name, bytes)),
        storeAttachment('imagen', 'Imagen para envases.png', drawLandscape('envases')),
        storeAttachment('condiciones', 'Condiciones de compra.docx', terms),
      ],
    },
    {
      provider: 'microsoft',
      to: ['esteban@estudioferreyra.test'],
      subject: 'Papeles para el cierre del mes',
      body: 'Hola Esteban, ya están conciliados los bancos. ¿Qué más necesitás para el cierre?',
    },
    {
      state: 'review',
      error: UNCONFIRMED,
      to: [SILENT_ADDRESS],
      subject: 'Certificados de retención',
      body: 'Estimados, nos faltan los certificados de retención del último pago. ¿Nos los reenvían?',
    },
    {
      state: 'sending',
      to: ['locales@cruzdelsur.test'],
      subject: 'Horarios del inventario',
      body: 'Buenos días, el inventario se hace el sábado de 8 a 13. Ese día no se despachan pedidos.',
    },
    ...reminders,
  ]
  // Goes round the overdue invoices: with 3 of them, indexes 0 to 4 use invoices 0, 1, 2, 0 and 1.
  // These samples name no state, so they become drafts.
  for (let index = 0; demo.large && samples.length < DRAFTS_WHEN_LARGE; index += 1)
    samples.push(overdueReminder(overdue[index % overdue.length] as Invoice))

  // The defaults stand before the spread so that a sample can override them, and the body after it
  // so that the signature is added. The ages are 0.4, 1.4 and 2.4 hours, then 21, 28 and so on,
  // which keeps the list newest first.
  return samples.map((sample, index) => ({
    id: `correo-${index + 1}`,
    version: 1,
    provider: 'google',
    state: 'draft',
    cc: [],
    attachments: [],
    createdAt: demo.now() - (index < 3 ? index + 0.4 : index * 7) * HOUR_MS,
    ...sample,
    body: `${sample.body}\n\n${signatureOf(user)}`,
  }))
}
