import { addFullStop } from '#base/text.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { hasDeliveryTo, isSentOrPending } from '../mail/recipients.ts'

/** Users can select thousands of rows, but browsers reject thousands of requests at once. */
const MAX_PARALLEL_REQUESTS = 50

/** How many customers an error names. The others are only counted. */
const MAX_NAMES = 5

const CHANGED_MESSAGE =
  'Mientras mirabas la lista se envió alguno de estos comprobantes o cambió un destinatario. No enviamos nada: revisá la lista y volvé a intentar.'

const customerName = ({ customer }: Invoice) => customer?.name ?? 'Sin identificar'

async function describeRecipient(invoice: Invoice) {
  const { recipient, items } = await invoicingApi.deliveries(invoice.id)
  if (!recipient) return undefined
  const copies = recipient.cc?.length ? ` (copias: ${recipient.cc.join(', ')})` : ''
  const again = hasDeliveryTo(recipient, items.filter(isSentOrPending)) ? ' (ya enviado)' : ''
  return `${customerName(invoice)}: ${recipient.to}${copies}${again}`
}

function missingRecipientsError(invoices: Invoice[]) {
  const names = [...new Set(invoices.map(customerName))]
  const more = names.length > MAX_NAMES ? ` y ${names.length - MAX_NAMES} más` : ''
  return new Error(
    addFullStop(
      `Todavía no enviamos nada. Destildamos los comprobantes sin correo: abrí cada uno y confirmá primero el correo del cliente. Falta el de ${names.slice(0, MAX_NAMES).join(', ')}${more}`,
    ),
  )
}

async function describeRecipients(invoices: Invoice[]) {
  const lines: Array<string | undefined> = []
  while (lines.length < invoices.length) {
    const next = invoices.slice(lines.length, lines.length + MAX_PARALLEL_REQUESTS)
    lines.push(...(await Promise.all(next.map(describeRecipient))))
  }
  return lines
}

/**
 * Asks the user to confirm all recipients, and sends the invoices. Returns whether they were sent. If invoices have no
 * recipient, this removes them from the selection with `deselect` and throws, so that the next try sends the others.
 */
export async function mailInvoices(invoices: Invoice[], deselect: (ids: Set<string>) => void): Promise<boolean> {
  if (!invoices.length) throw new Error('Seleccioná comprobantes emitidos de esta vista para enviarlos.')
  const lines = await describeRecipients(invoices)
  const withoutRecipient = invoices.filter((_, index) => !lines[index])
  if (withoutRecipient.length) {
    deselect(new Set(withoutRecipient.map(({ id }) => id)))
    throw missingRecipientsError(withoutRecipient)
  }
  const agreed = await confirmDialog({
    title: `Enviar comprobantes seleccionados (${invoices.length})`,
    message: `Vamos a enviar el PDF de cada comprobante a estos destinatarios, con el diseño de la empresa:\n\n${lines.join('\n')}`,
    confirm: 'Confirmar envíos',
  })
  if (!agreed) return false
  assertUnchanged(await describeRecipients(invoices), lines, CHANGED_MESSAGE)
  await invoicingApi.sendBatch({ ids: invoices.map(({ id }) => id), confirmed: true })
  return true
}

/** Parses a percentage from 0.01 to 100 into basis points. */
export function parsePercentBp(text: string): number | undefined {
  const percent = /^\d*[.,]?\d*$/.test(text.trim()) ? Number(text.replace(',', '.')) : Number.NaN
  return percent >= 0.01 && percent <= 100 ? Math.round(percent * 100) : undefined
}

/** Creates drafts of credit notes for these invoices, and returns the message about the result. */
export async function prepareCreditNotes(invoices: Invoice[], reason: string, percentBp: number): Promise<string> {
  const { created, failed } = await invoicingApi.bulkCreditNotes({
    invoiceIds: invoices.map(({ id }) => id),
    reason,
    percentBp,
  })
  if (!created.length) throw new Error('No pudimos preparar ninguna nota de crédito para estos comprobantes.')
  const drafts = pluralize(created.length, 'borrador de nota de crédito', 'borradores de notas de crédito')
  const left = failed?.length ? ` (${pluralize(failed.length, 'no se pudo preparar', 'no se pudieron preparar')})` : ''
  return `Preparamos ${drafts}${left}. Podés emitirlas desde Ciclos o de a una.`
}
