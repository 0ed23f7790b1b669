// What ARCA holds: the company's own vouchers, those it wrote by hand on ARCA's site, and those of its suppliers.
import type { ArcaVoucher } from '#core/api/invoicing/listRecords.ts'
import { addDays } from '#locale/calendar.ts'
import type { Company } from '../../company/company.ts'
import { digitsOf } from '../../company/identifiers.ts'
import { seeded } from '../../company/random.ts'
import type { Paper } from '../../company/trade/records.ts'
import { caeOf, invoiceTypeFor, isBilled, voucherNumber } from '../../company/trade/vouchers.ts'
import { stateOf } from '../../demo.ts'
import type { Office } from './office.ts'

const OUTSIDE_VOUCHERS = 24
const DAYS_APART = 23
const SITE_POINT_OF_SALE = 1

type Party = { name: string | null; taxId: string | null }
type Facts = Pick<ArcaVoucher, 'tipo' | 'comprobante' | 'totalCentavos' | 'cae'>

const voucher = ({ company, date, currency }: Omit<Paper, 'id'>, party: Party, facts: Facts): ArcaVoucher => ({
  empresa: company,
  fecha: date,
  moneda: currency,
  contraparte: party.name,
  documento: party.taxId,
  ...facts,
})

const issuedOutsideOf = stateOf(({ organisation, trade, seededOn, size }: Company): ArcaVoucher[] => {
  const [issuer] = trade.issuers
  if (!organisation.sample || !issuer) return []
  const random = seeded(`${organisation.id} arca`)
  const count = Math.ceil(OUTSIDE_VOUCHERS * size)
  return Array.from({ length: count }, (_, place) => {
    const newer = count - 1 - place
    const customer = random.favour(trade.customers)
    const [type, number] = [invoiceTypeFor(issuer, customer), 801 + place]
    const date = addDays(seededOn, -1 - newer * DAYS_APART)
    // ARCA's lists have gaps: a name that it does not give, an amount that could not be read.
    const party = newer === 1 ? { name: null, taxId: customer.taxId } : customer
    return voucher({ company: issuer.company, date, currency: 'ARS' }, party, {
      tipo: type,
      comprobante: voucherNumber({ pointOfSale: SITE_POINT_OF_SALE, number }),
      totalCentavos: newer === 2 ? null : random.between(400, 9000) * 12_100,
      cae: caeOf({ date, type, number }),
    })
  })
})

export const issuedOutside = ({ company, scope }: Office) =>
  issuedOutsideOf(company, company.demo).filter(({ empresa }) => scope.owns({ company: empresa }))

export function issuedVouchers(office: Office): ArcaVoucher[] {
  const own = office.invoices().filter(isBilled)
  return own
    .map((invoice) => {
      const { customer, type: tipo, totalCents: totalCentavos, cae } = invoice
      const party = customer.id ? customer : { name: customer.name, taxId: null }
      return voucher(invoice, party, { tipo, comprobante: voucherNumber(invoice), totalCentavos, cae })
    })
    .concat(issuedOutside(office))
}

export function receivedVouchers({ trade, scope }: Office): ArcaVoucher[] {
  const invoiceA = (date: string, comprobante: string, totalCentavos: number | null): Facts => ({
    tipo: 1,
    comprobante,
    totalCentavos,
    cae: caeOf({ date, type: 1, number: Number(digitsOf(comprobante).slice(-8)) }),
  })
  const goods = trade.orders.filter(scope.owns).flatMap((order) => {
    const { receivedOn: date, invoiceNumber, supplier, totalCents } = order
    return date && invoiceNumber ? voucher({ ...order, date }, supplier, invoiceA(date, invoiceNumber, totalCents)) : []
  })
  // What is billed in dollars comes from abroad, and ARCA never sees it.
  const expenses = trade.bills
    .filter((bill) => scope.owns(bill) && bill.currency === 'ARS')
    .map((bill) => voucher(bill, bill.provider, invoiceA(bill.date, bill.number, bill.totalCents)))
  return [...goods, ...expenses]
}
