// Tables that users attach in the chat, as listings in which each row is an invoice.
import { foldForSearch } from '#base/text.ts'
import type { InvoiceItem } from '#core/api/invoicing/invoiceRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import type { ImportFile } from '#widgets/importFiles/readImportFile.ts'
import type { Upload } from '../../../agent/conversation.ts'
import { visibleConversations } from '../../../agent/conversations.ts'
import type { Company } from '../../../company/company.ts'
import { extractDigits, isTaxId } from '../../../company/identifiers.ts'
import { VAT_BP } from '../../../company/trade/newRecords.ts'
import type { Currency } from '../../../company/trade/records.ts'
import { FINAL_CONSUMER } from '../../../company/trade/vouchers.ts'
import { statePerOwner } from '../../../demo.ts'
import { parseName } from '../../../routes/requestValues.ts'
import { computeLinesAndTotals } from '../computeLinesAndTotals.ts'
import type { InvoicingContext } from '../invoicingContext.ts'
import { inventTaxpayer } from '../taxpayers.ts'
import {
  ATTACHED_TABLE_FORMAT,
  HEADING_REASON,
  hasActiveInvoice,
  type ListedVoucher,
  type Listing,
} from './listings.ts'

type Cell = ImportFile['filas'][number][number] | undefined

const cellText = (cell: Cell) => String(cell ?? '').trim()
const parseCents = (cell: Cell) =>
  parseAmount(typeof cell === 'number' ? cell.toFixed(2) : cellText(cell), 'es-AR').cents ?? 0

/** Returns the currency of a cell. An empty cell means pesos, and an unknown currency returns an empty text. */
function parseCurrency(cell: Cell): Currency | '' {
  const text = foldForSearch(cellText(cell))
  if (/^(ars|\$|pesos?.*)?$/.test(text)) return 'ARS'
  return /^(usd|u\$[sd]|us\$|dolar.*)$/.test(text) ? 'USD' : ''
}

/** The headings of the columns that a table must have: customer, concept and price. */
const REQUIRED_COLUMNS = [
  /^(cliente|razon social)/,
  /^(concepto|descripcion|detalle|producto)/,
  /^(precio|importe|monto)/,
]

/**
 * For this many days, the same row in another table counts as the same voucher, and is not invoiced twice. Later it
 * counts as a new voucher, because some companies invoice the same every week.
 */
const DAYS_TO_CORRECT = 5

/** The voucher that was last read from each row, by the row's text. */
const latestVouchersOf = statePerOwner((_: Company) => new Map<string, ListedVoucher>())

function parseTableVouchers(company: Company, { encabezados, filas }: ImportFile): ListedVoucher[] {
  const { trade, demo } = company
  const known = latestVouchersOf(company, demo)
  // Many spreadsheets have a title above their headings.
  const rows = [encabezados, ...filas].map((row) => row.map((cell) => foldForSearch(cellText(cell))))
  const headingIndex = rows.findIndex((row) => REQUIRED_COLUMNS.every((name) => row.some((cell) => name.test(cell))))
  const headings = rows[headingIndex] ?? []
  const repeats = new Map<string, number>()
  const column = (name: RegExp) => headings.findIndex((head) => name.test(head))
  const [customer = -1, concept = -1, price = -1] = REQUIRED_COLUMNS.map(column)
  const [taxId, quantity, currency] = [column(/^cuit/), column(/^cantidad/), column(/^moneda/)]

  return filas.slice(headingIndex < 0 ? filas.length : headingIndex).map((row, index) => {
    const description = cellText(row[concept])
    const digits = extractDigits(cellText(row[taxId]))
    const taxpayer = isTaxId(digits) ? inventTaxpayer(digits) : undefined
    const parsedQuantity = cellText(row[quantity]) ? parseCents(row[quantity]) / 100 : 1
    const item: InvoiceItem = {
      description,
      quantity: String(parsedQuantity),
      unitPriceCents: parsedQuantity > 0 && parseCents(row[price]) > 0 ? parseCents(row[price]) : null,
      priceIncludesVat: !/sin iva|neto/.test(headings[price] ?? ''),
      taxType: 'taxed',
      vatBp: trade.products.find(({ name }) => foldForSearch(name) === foldForSearch(description))?.vatBp ?? VAT_BP,
    }
    const voucher: ListedVoucher = {
      customer: {
        ...FINAL_CONSUMER,
        name: parseName(cellText(row[customer])),
        documentType: 80,
        taxId: taxpayer?.documentNumber ?? '',
        vatCondition: taxpayer?.vatCondition ?? 1,
        address: taxpayer?.address ?? '',
      },
      reference: `Renglón ${index + 1}`,
      date: demo.today(),
      currency: parseCurrency(row[currency]),
      items: [item],
      taxes: [],
      totalCents: computeLinesAndTotals(trade, 1, [item], []).totalCents,
    }
    const { date, reference, ...rest } = voucher
    const content = JSON.stringify(rest)
    repeats.set(content, (repeats.get(content) ?? 0) + 1)
    const key = `${content} ${repeats.get(content)}`
    const before = known.get(key)
    const same = before && daysBetween(before.date, date) < DAYS_TO_CORRECT ? before : voucher
    known.set(key, same)
    // A voucher that is not loaded yet, or whose draft was discarded, gets today's date.
    return Object.assign(same, { reference, date: hasActiveInvoice(same) ? same.date : date })
  })
}

/** The listing of each attached table. Kept, because a listing knows which of its rows have been loaded. */
const tableListingsOf = statePerOwner((_: Company) => new Map<Upload, Listing>())

export function listingOf(company: Company, upload: Upload): Listing | undefined {
  const known = tableListingsOf(company, company.demo)
  if (!upload.table || known.has(upload)) return known.get(upload)
  const vouchers = parseTableVouchers(company, upload.table)
  const reader = vouchers.length ? ATTACHED_TABLE_FORMAT : ''
  known.set(upload, { id: upload.id, name: upload.name, reader, vouchers, setAside: [HEADING_REASON] })
  return known.get(upload)
}

/** Returns the listings of the conversations that the user may see, latest first. */
export const attachedListings = ({ company, session }: InvoicingContext) =>
  [...new Set(visibleConversations(company.demo, session).flatMap(({ uploads }) => uploads.toReversed()))].flatMap(
    (upload) => listingOf(company, upload) ?? [],
  )
