// What the mail page needs from invoicing: contacts, invoices to attach, and the deliveries of invoices.
import type { AttachableInvoice, InvoiceFeedEntry, MailContact } from '#core/api/outgoingMailRecords.ts'
import type { User } from '../../accounts.ts'
import { sortNewestFirst } from '../../company/sums.ts'
import type { Invoice } from '../../company/trade/transactions.ts'
import { formatVoucherNumber, isBilled, voucherType } from '../../company/trade/vouchers.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { storeFile } from '../../files/storedFiles.ts'
import { parseBody } from '../../routes/requestValues.ts'
import { invoiceName, renderInvoicePdf } from '../invoicing/invoicePdf.ts'
import { invoicingContext } from '../invoicing/invoicingContext.ts'
import { deliveryView } from '../invoicing/views.ts'

/**
 * Applies separately to the invoicing feed and to the attachable invoices.
 */
const MAX_LISTED = 100

const voucherLabel = ({ type }: Invoice) => voucherType(type)?.name ?? 'Comprobante'

/** Stores the PDF of an invoice for the user. Storing the same invoice again replaces the file. */
export const storeInvoicePdf = (demo: Demo, user: User, invoice: Invoice) =>
  storeFile(demo, user, `pdf-${invoice.id}-${invoice.cae}`, `${invoiceName(invoice)}.pdf`, renderInvoicePdf(invoice))

/**
 * The routes get their data from invoicingContext, called with the permission name
 * 'enviar_correos', and not from the mail data of the user.
 */
export function addInvoiceAttachmentRoutes(demo: Demo) {
  const context = (c: DemoContext) => invoicingContext(demo, c, 'enviar_correos')

  demo.api.get('/outgoing-mail/contacts', (c) => {
    const { customers, suppliers } = context(c).trade
    // Filtering comes before the map is built, so that an inactive entry can't replace the name of
    // an active one with the same address.
    const reachable = [...customers, ...suppliers].filter(({ email, active }) => email && active)
    // The map leaves one contact per address. If a customer and a supplier share one, the
    // supplier's name wins because suppliers come later, but the contact stays at the customer's
    // place in the list.
    const contacts = new Map(reachable.map(({ email, name }) => [email, { email, name }]))
    return c.json<MailContact[]>([...contacts.values()])
  })

  demo.api.get('/outgoing-mail/invoicing-feed', (c) => {
    const { trade, scope } = context(c)
    const deliveries = trade.deliveries.filter(({ invoice }) => scope.matches(invoice))
    // The cut has to come after the sort, or it would drop deliveries regardless of their age. Of
    // 130 deliveries in scope, 100 are returned.
    const entries = sortNewestFirst(deliveries, ({ at }) => at).slice(0, MAX_LISTED)
    return c.json<InvoiceFeedEntry[]>(
      entries.map((delivery) => ({
        ...deliveryView(delivery),
        invoiceId: delivery.invoice.id,
        voucherLabel: voucherLabel(delivery.invoice),
        voucherNumber: formatVoucherNumber(delivery.invoice),
        customerName: delivery.invoice.customer.name,
      })),
    )
  })

  demo.api.get('/outgoing-mail/attachable-invoices', (c) => {
    // Only billed invoices are offered. The attach route checks the same condition again, because
    // a client can post an id that was not in this list.
    const invoices = sortNewestFirst(context(c).invoices().filter(isBilled), ({ date }) => date).slice(0, MAX_LISTED)
    return c.json<AttachableInvoice[]>(
      invoices.map((invoice) => {
        const { id, customer, date, totalCents, currency } = invoice
        // The address of the customer's recipient goes first. The customer's general address is
        // used when there is no recipient or it names no address.
        const addressed = { customerName: customer.name, customerEmail: customer.recipient?.to ?? customer.email }
        return {
          id,
          label: voucherLabel(invoice),
          number: formatVoucherNumber(invoice),
          ...addressed,
          date,
          totalCents,
          currency,
        }
      }),
    )
  })

  demo.api.post('/outgoing-mail/attach-invoice', async (c) => {
    const invoice = context(c).invoice((await parseBody(c)).invoiceId)
    if (!isBilled(invoice)) rejectRequest(409, 'Solo se adjuntan comprobantes emitidos con validez fiscal.')
    return c.json(storeInvoicePdf(demo, c.var.session.user, invoice))
  })
}
