import type { InvoiceItem, Invoice as InvoiceView, MailDelivery } from '#core/api/invoicing/invoiceRecords.ts'
import type { OwnBillingRow } from '#core/api/invoicing/listRecords.ts'
import type {
  Customer as CustomerView,
  InvoicingProduct,
  Issuer as IssuerView,
} from '#core/api/invoicing/setupRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { parseVatChoice } from '#workspaces/invoicing/invoice/vatChoice.ts'
import { originalCustomerAndIssuer, totalCentsAfterNotes } from '../../company/trade/calculations.ts'
import { netPriceOf } from '../../company/trade/newRecords.ts'
import type { Customer, Issuer, Product } from '../../company/trade/records.ts'
import type { Delivery, Invoice, InvoiceLine } from '../../company/trade/transactions.ts'

const CAE_DAYS = 10

export const issuerView = ({ company: _, taxId, details, ...shared }: Issuer): IssuerView => ({
  connectionType: 'delegation',
  connected: true,
  enabled: true,
  ...details,
  ...shared,
  cuit: taxId.replaceAll('-', ''),
})

export function customerView(customer: Customer): CustomerView {
  const { id, name, documentType, taxId: documentNumber, vatCondition, address, email, phone, active } = customer
  return { id, name, documentType, documentNumber, vatCondition, address, email, phone, active }
}

export function productView(product: Product): InvoicingProduct {
  const { id, name, sku, unit, kind, currency, noVatRateReason, active } = product
  const vat = parseVatChoice(noVatRateReason === 'unstated' ? '' : (noVatRateReason ?? String(product.vatBp)))
  return { id, name, sku, unit, kind, currency, unitPriceCents: netPriceOf(product), ...vat, active }
}

const itemView = ({ description, product, quantity, unitCents, vatBp }: InvoiceLine): InvoiceItem => ({
  description,
  productId: product?.id,
  quantity: String(quantity),
  unitPriceCents: unitCents,
  taxType: 'taxed',
  vatBp,
})

function totalsView({ incomplete, netCents, vatCents, totalCents, lines }: Invoice): InvoiceView['totals'] {
  const unknown = { netCents: null, vatCents: null, totalCents: null }
  return {
    ...(incomplete ? unknown : { netCents, vatCents, totalCents }),
    exemptCents: 0,
    untaxedCents: 0,
    taxCents: 0,
    lines: lines.map((line) =>
      line.unitCents === null
        ? unknown
        : { netCents: line.netCents, vatCents: line.vatCents, totalCents: line.netCents + line.vatCents },
    ),
  }
}

/**
 * Returns an invoice for the editor. A saved invoice has its `items`, `taxes`, `totals` and other fields in `details`,
 * as they were sent. A sample invoice has no `details`.
 */
export const invoiceView = (invoice: Invoice): InvoiceView => ({
  concept: 1,
  items: invoice.lines.map(itemView),
  taxes: [],
  totals: totalsView(invoice),
  paymentDue: invoice.due,
  ...invoice.details,
  // A draft can have an empty due date. An issued invoice has the same due date as on every other screen.
  ...(invoice.state === 'issued' && { paymentDue: invoice.due }),
  id: invoice.id,
  version: invoice.version,
  state: invoice.state,
  type: invoice.type,
  issuerId: invoice.issuer.id,
  issuerSnapshot: { ...issuerView(originalCustomerAndIssuer(invoice).issuer), mode: invoice.mode },
  customer: customerView(originalCustomerAndIssuer(invoice).customer),
  pointOfSale: invoice.pointOfSale,
  number: invoice.number,
  date: invoice.date,
  currency: invoice.currency,
  exchangeRate: invoice.rate,
  authorization: invoice.cae,
  authorizationDue: invoice.cae && addDays(invoice.date, CAE_DAYS),
  receivableCents: invoice.incomplete ? null : totalCentsAfterNotes(invoice),
  error: invoice.error,
  associatedId: invoice.associated?.id ?? null,
})

export const ownBillingRow = (invoice: Invoice, autoSend = false): OwnBillingRow => ({
  source: 'brivok',
  invoice: invoiceView(invoice),
  automation: {
    autoSendMail: autoSend && invoice.mode === 'production',
    mailRecipient: invoice.customer.recipient?.to ?? null,
  },
})

export const deliveryView = ({ id, state, recipient, at, error, status }: Delivery): MailDelivery => ({
  id,
  state,
  deliveryStatus: status,
  ...recipient,
  createdAt: at,
  sentAt: state === 'sent' ? at : null,
  error,
})
