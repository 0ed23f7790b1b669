import { isRecord } from '#base/values.ts'
import { ApiError, hasStatus } from '../errors.ts'
import { responseWith } from '../responseChecks.ts'
import { createListCall, path, withQuery } from './call.ts'
import type { Invoice } from './invoiceRecords.ts'
import { invoicingUrl, sendRequestOnce } from './invoicingRequest.ts'
import type { ArcaBillingRow, ArcaVoucher, ArcaVoucherPage, BillingPage, ListPage } from './listRecords.ts'

export const ARCA_PAGE_SIZE = 30
const FAILURE = 'No pudimos cargar los comprobantes.'

type BillingQuery = { q: string; state: string; page: number }

export const fetchInvoices = createListCall(path`/invoices`, responseWith<ListPage<Invoice>>({ items: 'rows' }))
export const fetchArcaVouchers = createListCall(path`/arca/vouchers`, responseWith<ArcaVoucherPage>({ filas: 'rows' }))

export const arcaVoucherKey = ({ empresa, tipo, comprobante, documento }: ArcaVoucher) =>
  [empresa, tipo, comprobante, documento].join('-')

export const toBillingRow = (voucher: ArcaVoucher): ArcaBillingRow => ({
  source: 'arca',
  reference: arcaVoucherKey(voucher),
  date: voucher.fecha,
  type: voucher.tipo,
  number: voucher.comprobante,
  customer: voucher.contraparte,
  document: voucher.documento,
  currency: voucher.moneda,
  totalCents: voucher.totalCentavos,
  authorization: voucher.cae,
})

/** For an older server, which has no combined list: returns our own invoices, or ARCA's vouchers if there are none. */
async function fetchBillingListFromOlderServer(query: BillingQuery, signal?: AbortSignal): Promise<BillingPage> {
  const own = await fetchInvoices(query, signal)
  if (own.total !== 0) return { ...own, rows: own.items.map((invoice) => ({ source: 'brivok', invoice })) }
  if (query.state && query.state !== 'issued') return { ...own, rows: [] }
  const { filas, total, pagina } = await fetchArcaVouchers({ ...query, sentido: 'emitidos' }, signal)
  return { rows: filas.map(toBillingRow), items: [], total, page: pagina, pages: Math.ceil(total / ARCA_PAGE_SIZE) }
}

/** Whether a row can be shown. An invalid row would crash the whole page, because no error boundary protects it. */
const isBillingRow = (row: unknown) => isRecord(row) && (row.source === 'arca' || isRecord(row.invoice))

export async function fetchBillingList(query: BillingQuery, signal?: AbortSignal): Promise<BillingPage> {
  const url = invoicingUrl(withQuery(path`/billing-vouchers`, query, 'defined'))
  try {
    const page = (await sendRequestOnce(url, { signal, fallback: FAILURE })) as BillingPage | null
    if (!Array.isArray(page?.rows) || !page.rows.every(isBillingRow)) throw new ApiError(200, FAILURE)
    return page
  } catch (error) {
    if (hasStatus(error, 404)) return fetchBillingListFromOlderServer(query, signal)
    throw error
  }
}
