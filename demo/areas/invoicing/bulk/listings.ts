// A listing is a file with vouchers to import. These are the sample company's two listings, already parsed.
import type { InvoiceItem, InvoiceTax } from '#core/api/invoicing/invoiceRecords.ts'
import type { Company } from '../../../company/company.ts'
import { randomTaxId } from '../../../company/identifiers.ts'
import { createRandomGenerator } from '../../../company/random.ts'
import { addVat } from '../../../company/trade/newRecords.ts'
import type { Currency, Customer } from '../../../company/trade/records.ts'
import { cyclicItem } from '../../../company/trade/seed/seed.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { FINAL_CONSUMER } from '../../../company/trade/vouchers.ts'
import { statePerOwner } from '../../../demo.ts'
import { invoiceView } from '../views.ts'
import { invoicesWithOrigin } from './recurring.ts'

export type ListedVoucher = {
  /** A customer without an id is not in the list of customers yet. */
  customer: Customer
  reference: string
  date: string
  currency: Currency | ''
  items: InvoiceItem[]
  taxes: InvoiceTax[]
  /** The total that the listing states. */
  totalCents: number
  /** The invoice that an import batch has created from this voucher. */
  invoice?: Invoice
}

/** Whether the voucher has an invoice. If its draft was discarded, it can be loaded again. */
export const hasActiveInvoice = ({ invoice }: ListedVoucher) => invoice !== undefined && invoice.state !== 'cancelled'

/**
 * `setAside` has the reasons why some lines are not vouchers. The first reason is for the heading, and the others are
 * for lines at the end of the file.
 */
export type Listing = { id: string; name: string; reader: string; vouchers: ListedVoucher[]; setAside: string[] }

/** The file format of the tables that users attach in the chat. */
export const ATTACHED_TABLE_FORMAT = 'planilla'

export const LISTING_FORMATS = [
  { id: ATTACHED_TABLE_FORMAT, name: 'Planilla con Cliente, CUIT, Concepto, Cantidad y Precio' },
  { id: 'abonos', name: 'Listado de abonos, con IVA incluido' },
  { id: 'fletes', name: 'Planilla de fletes, con percepciones' },
]

const NEW_CUSTOMERS = ['Gimnasio Río Chico', 'Hostería Las Acacias', 'Veterinaria San Roque', 'Taller Ferrari Hnos.']
export const HEADING_REASON = 'Es el encabezado del listado.'

const createInvoiceItem = (description: string, quantity: number, unitPriceCents: number): InvoiceItem => ({
  description,
  quantity: String(quantity),
  unitPriceCents,
  taxType: 'taxed',
  vatBp: 2100,
})

function createSubscriptionListing(company: Company): Listing {
  const { trade, seededOn: date, size } = company
  const random = createRandomGenerator('abonos')
  const newcomers = NEW_CUSTOMERS.map((name) => ({
    ...FINAL_CONSUMER,
    name,
    taxId: randomTaxId(random),
    documentType: 80,
    vatCondition: 1,
    termDays: 15,
    address: `Av. Mitre ${random.between(100, 4900)}`,
  }))
  const doubted = trade.customers.filter(({ arcaResult }) => arcaResult)
  const regulars = trade.customers.filter(({ arcaResult }) => !arcaResult).slice(10, 10 + Math.round(315 * size))
  const customers = regulars.toSpliced(1, 0, ...newcomers).toSpliced(40, 0, ...doubted)
  const vouchers = customers.map((customer, index): ListedVoucher => {
    const [quantity, cents] = [random.between(1, 3), random.between(36, 96) * 50_000]
    return {
      customer,
      date,
      reference: `AB-${2001 + index}`,
      currency: 'ARS',
      taxes: [],
      totalCents: quantity * cents,
      items: [{ ...createInvoiceItem('Abono mensual de dispensadores', quantity, cents), priceIncludesVat: true }],
    }
  })
  Object.assign(cyclicItem(vouchers, 5), { currency: '' })
  Object.assign(cyclicItem(vouchers, 8), { date: '', reference: '' })
  cyclicItem(vouchers, 21).totalCents += 150_000

  const billed = ['contrato-1', 'contrato-2'].map((id): ListedVoucher => {
    const invoice = cyclicItem(invoicesWithOrigin(company, id), -1)
    const { customer, date, currency, totalCents } = invoice
    const { items, taxes } = invoiceView(invoice)
    return { customer, date, currency, totalCents, items, taxes, invoice, reference: `AB-${invoice.number}` }
  })
  return {
    id: 'listado-1',
    name: 'abonos-dispensadores.csv',
    reader: 'abonos',
    vouchers: vouchers.toSpliced(6, 0, ...billed),
    setAside: [HEADING_REASON, 'El abono figura dado de baja.', 'Es el total del listado.'],
  }
}

function createFreightListing({ trade, seededOn: date }: Company): Listing {
  const random = createRandomGenerator('fletes')
  const vouchers = trade.customers.slice(0, 9).map((customer, index): ListedVoucher => {
    const [trips, cents, discountBp] = [random.between(1, 5), random.between(40, 120) * 100_000, index % 3 ? 0 : 1000]
    const baseCents = (trips * cents * (10_000 - discountBp)) / 10_000
    const amountCents = (baseCents * 3) / 100
    return {
      customer,
      date,
      reference: `FL-${701 + index}`,
      currency: 'ARS',
      totalCents: addVat(baseCents) + amountCents,
      items: [{ ...createInvoiceItem('Flete al conurbano', trips, cents), discountBp }],
      taxes: [{ id: 2, description: 'Percepción de Ingresos Brutos', baseCents, amountCents, rateBp: 300 }],
    }
  })
  Object.assign(cyclicItem(cyclicItem(vouchers, 4).items, 0), { vatBp: null })
  return { id: 'listado-2', name: 'fletes-del-mes.xlsx', reader: 'fletes', vouchers, setAside: [HEADING_REASON] }
}

export const listingsOf = statePerOwner((company: Company) =>
  company.organization.sample ? [createSubscriptionListing(company), createFreightListing(company)] : [],
)
