// Tables that users attach in the chat, as listings in which each row is an invoice.
import { foldForSearch } from '#base/text.ts'
import type { InvoiceItem } from '#core/api/invoicing/invoiceRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import type { ImportFile } from '#widgets/importFiles/readImportFile.ts'
import type { Upload } from '../../../agent/conversation.ts'
import { visibleConversations } from '../../../agent/conversations.ts'
import type { Company } from '../../../company/company.ts'
import { isTaxId, onlyDigits } from '../../../company/identifiers.ts'
import { VAT_BP } from '../../../company/trade/newRecords.ts'
import type { Currency } from '../../../company/trade/records.ts'
import { FINAL_CONSUMER } from '../../../company/trade/vouchers.ts'
import { stateOf } from '../../../demo.ts'
import type { InvoicingContext } from '../invoicingContext.ts'
import { priceLines } from '../priceLines.ts'
import { inventTaxpayer } from '../taxpayers.ts'
import { HEADING, isLoaded, type ListedVoucher, type Listing, OWN_TABLE } from './listings.ts'

type Cell = ImportFile['filas'][number][number] | undefined

const cellText = (cell: Cell) => String(cell ?? '').trim()
const parseCents = (cell: Cell) =>
  parseAmount(typeof cell === 'number' ? cell.toFixed(2) : cellText(cell), 'es-AR').cents ?? 0

/** Returns the currency of a cell. Empty means pesos. An unknown currency stays empty, for the user to review. */
function parseCurrency(cell: Cell): Currency | '' {
  const text = foldForSearch(cellText(cell))
  if (/^(ars|\$|pesos?.*)?$/.test(text)) return 'ARS'
  return /^(usd|u\$[sd]|us\$|dolar.*)$/.test(text) ? 'USD' : ''
}

/** The required columns: customer, concept and price. */
const NEEDED = [/^(cliente|razon social)/, /^(concepto|descripcion|detalle|producto)/, /^(precio|importe|monto)/]

/**
 * If the same row is attached again within this many days, it is the same voucher, and is not invoiced twice. Later, it
 * is a new one, because some companies invoice the same every week.
 */
const DAYS_TO_CORRECT = 5

/** The voucher that was last read from each row, by the row's text. */
const vouchersRead = stateOf((_: Company) => new Map<string, ListedVoucher>())

function readVouchers(company: Company, { encabezados, filas }: ImportFile): ListedVoucher[] {
  const { trade, demo } = company
  const known = vouchersRead(company, demo)
  // Many spreadsheets have a title above their headings.
  const rows = [encabezados, ...filas].map((row) => row.map((cell) => foldForSearch(cellText(cell))))
  const top = rows.findIndex((row) => NEEDED.every((name) => row.some((cell) => name.test(cell))))
  const heads = rows[top] ?? []
  const repeats = new Map<string, number>()
  const column = (name: RegExp) => heads.findIndex((head) => name.test(head))
  const [customer = -1, concept = -1, price = -1] = NEEDED.map(column)
  const [taxId, quantity, currency] = [column(/^cuit/), column(/^cantidad/), column(/^moneda/)]

  return filas.slice(top < 0 ? filas.length : top).map((row, index) => {
    const description = cellText(row[concept])
    const digits = onlyDigits(cellText(row[taxId]))
    const taxpayer = isTaxId(digits) ? inventTaxpayer(digits) : undefined
    const many = cellText(row[quantity]) ? parseCents(row[quantity]) / 100 : 1
    const item: InvoiceItem = {
      description,
      quantity: String(many),
      unitPriceCents: many > 0 && parseCents(row[price]) > 0 ? parseCents(row[price]) : null,
      priceIncludesVat: !/sin iva|neto/.test(heads[price] ?? ''),
      taxType: 'taxed',
      vatBp: trade.products.find(({ name }) => foldForSearch(name) === foldForSearch(description))?.vatBp ?? VAT_BP,
    }
    const voucher: ListedVoucher = {
      customer: {
        ...FINAL_CONSUMER,
        name: cellText(row[customer]),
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
      totalCents: priceLines(trade, 1, [item], []).totalCents,
    }
    const { date, reference, ...rest } = voucher
    const content = JSON.stringify(rest)
    repeats.set(content, (repeats.get(content) ?? 0) + 1)
    const key = `${content} ${repeats.get(content)}`
    const before = known.get(key)
    const same = before && daysBetween(before.date, date) < DAYS_TO_CORRECT ? before : voucher
    known.set(key, same)
    // A voucher that is not loaded yet, or whose draft was discarded, gets today's date.
    return Object.assign(same, { reference, date: isLoaded(same) ? same.date : date })
  })
}

/** Listings are kept, because a listing knows which of its rows have been loaded. */
const readTables = stateOf((_: Company) => new Map<Upload, Listing>())

export function listingOf(company: Company, upload: Upload): Listing | undefined {
  const known = readTables(company, company.demo)
  if (!upload.table || known.has(upload)) return known.get(upload)
  const vouchers = readVouchers(company, upload.table)
  const reader = vouchers.length ? OWN_TABLE : ''
  known.set(upload, { id: upload.id, name: upload.name, reader, vouchers, setAside: [HEADING] })
  return known.get(upload)
}

/** Returns the listings of the conversations that the user may see, latest first. */
export const attachedListings = ({ company, session }: InvoicingContext) =>
  [...new Set(visibleConversations(company.demo, session).flatMap(({ uploads }) => uploads.toReversed()))].flatMap(
    (upload) => listingOf(company, upload) ?? [],
  )
