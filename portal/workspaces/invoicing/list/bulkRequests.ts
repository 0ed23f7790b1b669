import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { pluralize } from '../../shared/pluralize.ts'

/** Users can select thousands of rows, but browsers reject thousands of requests at once. */
const MAX_PARALLEL_REQUESTS = 50

async function describeRecipient({ id, customer }: Invoice) {
  const { recipient } = await invoicingApi.deliveries(id)
  if (!recipient) throw new Error('Abrí cada comprobante seleccionado y confirmá primero el correo del cliente.')
  const copies = recipient.cc?.length ? ` (copias: ${recipient.cc.join(', ')})` : ''
  return `${customer?.name ?? 'Sin identificar'}: ${recipient.to}${copies}`
}

async function describeRecipients(invoices: Invoice[]) {
  const lines: string[] = []
  while (lines.length < invoices.length) {
    const next = invoices.slice(lines.length, lines.length + MAX_PARALLEL_REQUESTS)
    lines.push(...(await Promise.all(next.map(describeRecipient))))
  }
  return lines
}

/** Asks the user to confirm all recipients, and sends the invoices. Returns whether they were sent. */
export async function confirmAndMailInvoices(invoices: Invoice[]): Promise<boolean> {
  if (!invoices.length) throw new Error('Seleccioná comprobantes emitidos de esta vista para enviarlos.')
  const lines = await describeRecipients(invoices)
  const agreed = await confirmDialog({
    title: 'Enviar comprobantes seleccionados',
    message: `Vamos a enviar el PDF de cada comprobante a estos destinatarios, con el diseño de la empresa:\n\n${lines.join('\n')}`,
    confirm: 'Confirmar envíos',
  })
  if (!agreed) return false
  await invoicingApi.sendBatch({ ids: invoices.map(({ id }) => id), confirmed: true })
  return true
}

/** Parses a percentage from 0.01 to 100 into basis points. */
export function parsePercentToBasisPoints(text: string): number | undefined {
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
