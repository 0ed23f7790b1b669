// The numbers, history and mail of the invoices, added once all invoices exist.
import { nextId } from '../newRecords.ts'
import type { Invoice, InvoiceState } from '../transactions.ts'
import { createSampleCae, isBilled, numberSeriesOf } from '../vouchers.ts'
import { type Seed, sortAndNumber } from './seed.ts'

const MAILED_DAYS = 90

const ACTIONS: Record<InvoiceState, string[]> = {
  draft: [],
  cancelled: ['descartar_borrador'],
  queued: ['confirmar_emision'],
  processing: ['confirmar_emision'],
  issued: ['confirmar_emision', 'autorizar_comprobante'],
  review: ['confirmar_emision', 'comprobar_emision'],
  rejected: ['confirmar_emision', 'rechazar_emision'],
}

/** Adds a history entry in the morning, a minute after the previous one, and returns its time. */
function addHistoryEntry({ history }: Invoice, action: string, day: string) {
  const at = `${day}T12:${20 + history.length}:00.000Z`
  history.push({ action, at })
  return at
}

export function completeInvoices({ trade, day }: Seed) {
  sortAndNumber(trade.invoices, 'fac')
  sortAndNumber(trade.payments, 'cob')
  const lastNumbers = new Map<string, number>()
  for (const invoice of trade.invoices) {
    const { date, state, customer, type, associated, mode } = invoice
    for (const action of ['crear_borrador', ...ACTIONS[state]]) addHistoryEntry(invoice, action, date)
    if (state !== 'issued') continue
    const before = mode === 'homologation' ? 0 : associated ? 40 : type === 1 ? 2600 : 310
    invoice.number = (lastNumbers.get(numberSeriesOf(invoice)) ?? before) + 1
    lastNumbers.set(numberSeriesOf(invoice), invoice.number)
    invoice.cae = createSampleCae(invoice)
    if (customer.recipient && isBilled(invoice) && date >= day(MAILED_DAYS)) {
      const failed = trade.deliveries.length % 25 === 7
      trade.deliveries.push({
        id: nextId('env', trade.deliveries),
        invoice,
        recipient: { ...customer.recipient },
        state: failed ? 'failed' : 'sent',
        at: addHistoryEntry(invoice, failed ? 'preparar_envio_factura' : 'enviar_factura', date),
        error: failed ? 'La casilla del cliente está llena.' : '',
      })
    }
    for (const payment of invoice.payments) {
      addHistoryEntry(invoice, 'registrar_cobro', payment.date)
      if (payment.voided) addHistoryEntry(invoice, 'anular_cobro', day(0))
    }
  }
}
