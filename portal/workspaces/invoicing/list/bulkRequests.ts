import { endSentence } from '#base/text.ts'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { pluralize } from '../../shared/pluralize.ts'
import { isSentOrPending, isSentTo } from '../mail/recipients.ts'

/** A browser refuses thousands of requests at once, and so many rows can be ticked. */
const MAX_PARALLEL_REQUESTS = 50

/** So many customers are named; the rest are counted. */
const MAX_NAMES = 5

const CHANGED_MESSAGE =
  'Mientras mirabas la lista salió alguno de estos comprobantes, o cambió un destinatario. No enviamos nada: revisala de nuevo.'

const nameOf = ({ customer }: Invoice) => customer?.name ?? 'Sin identificar'

async function recipientLine(invoice: Invoice) {
  const { recipient, items } = await invoicingApi.deliveries(invoice.id)
  if (!recipient) return undefined
  const copies = recipient.cc?.length ? ` (copias: ${recipient.cc.join(', ')})` : ''
  const again = isSentTo(recipient, items.filter(isSentOrPending)) ? ' (ya enviado)' : ''
  return `${nameOf(invoice)}: ${recipient.to}${copies}${again}`
}

function missingRecipientsError(invoices: Invoice[]) {
  const names = [...new Set(invoices.map(nameOf))]
  const more = names.length > MAX_NAMES ? ` y ${names.length - MAX_NAMES} más` : ''
  return new Error(
    endSentence(
      `Todavía no enviamos nada. Destildamos los comprobantes sin correo: abrí cada uno y confirmá primero el correo del cliente. Falta el de ${names.slice(0, MAX_NAMES).join(', ')}${more}`,
    ),
  )
}

async function recipientLines(invoices: Invoice[]) {
  const lines: Array<string | undefined> = []
  while (lines.length < invoices.length) {
    const next = invoices.slice(lines.length, lines.length + MAX_PARALLEL_REQUESTS)
    lines.push(...(await Promise.all(next.map(recipientLine))))
  }
  return lines
}

/**
 * Shows who would get what, and answers whether the person agreed and the mail is on its way. Those without an address
 * hold it back once: `untick` takes them out.
 */
export async function mailInvoices(invoices: Invoice[], untick: (ids: Set<string>) => void): Promise<boolean> {
  if (!invoices.length) throw new Error('Seleccioná comprobantes emitidos de esta vista para enviarlos.')
  const lines = await recipientLines(invoices)
  const unready = invoices.filter((_, index) => !lines[index])
  if (unready.length) {
    untick(new Set(unready.map(({ id }) => id)))
    throw missingRecipientsError(unready)
  }
  const agreed = await confirmDialog({
    title: `Enviar comprobantes seleccionados (${invoices.length})`,
    message: `Vamos a enviar el PDF de cada comprobante a estos destinatarios, con el diseño de la empresa:\n\n${lines.join('\n')}`,
    confirm: 'Confirmar envíos',
  })
  if (!agreed) return false
  assertUnchanged(await recipientLines(invoices), lines, CHANGED_MESSAGE)
  await invoicingApi.sendBatch({ ids: invoices.map(({ id }) => id), confirmed: true })
  return true
}

/** Basis points of a percentage from 0,01 to 100. */
export function parsePercentBp(text: string): number | undefined {
  const percent = /^\d*[.,]?\d*$/.test(text.trim()) ? Number(text.replace(',', '.')) : Number.NaN
  return percent >= 0.01 && percent <= 100 ? Math.round(percent * 100) : undefined
}

/** Answers with the sentence that tells how it went. */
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
