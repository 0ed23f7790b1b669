import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import { safePortalPath, safeWebUrl } from '#core/safeUrls.ts'
import { nonBlankTexts, trimmedText } from '../cards/parts/cardValues.ts'

const parseAmount = ({ totalCentavos, moneda }: Record<string, unknown>) => ({
  cents: asNumber(totalCentavos),
  currency: trimmedText(moneda),
})

const parseVoucher = (row: Record<string, unknown>) => ({
  ...parseAmount(row),
  customer: trimmedText(row.cliente),
  url: safePortalPath(row.abrir) ?? safeWebUrl(row.abrir),
  concepts: nonBlankTexts(row.conceptos),
  state: row.estado === 'Borrador' ? '' : trimmedText(row.estado),
})

/** Prevents a line break between a currency symbol and its amount. */
const formatDetail = (text: string) => text.replace(/(\$|\bUSD) (?=\d)/g, '$1\u00a0')

/** Returns the approval. The fields of the server's response replace the data that is stored with the card. */
export function parseApproval(stored: Record<string, unknown>, response?: unknown) {
  const fresh = asRecord(response)
  const field = (name: string) => fresh[name] ?? stored[name]
  const state = asText(field('estado')) || 'pendiente'
  // If the server describes another action, such as a payment, the card's vouchers must not hide it.
  const presentation = asRecord(fresh.detalle ? fresh.presentacion : field('presentacion'))
  const issuesVouchers = presentation.tipo === 'emision_comprobantes'
  // Keep and count unreadable rows, since the server would issue these vouchers too.
  const rowsOf = (list: unknown) => (issuesVouchers ? asList(list).map(asRecord) : [])
  return {
    state,
    title: trimmedText(field('titulo')),
    detail: formatDetail(trimmedText(field('detalle'))),
    mayDecide: fresh.puede !== false,
    offersAlways: !issuesVouchers && field('siempre') === true,
    similarCount: state === 'pendiente' ? Math.max(0, asNumber(fresh.iguales) ?? 0) : 0,
    similarDetails: nonBlankTexts(fresh.detalleIguales).map(formatDetail),
    vouchers: rowsOf(presentation.comprobantes).map(parseVoucher),
    totals: rowsOf(presentation.totales).map(parseAmount),
  }
}

export type ParsedApproval = ReturnType<typeof parseApproval>

export const isUnfinished = (state: unknown) => state === 'pendiente' || state === 'ejecutando'

/**
 * Whether there are similar requests that the user has not seen, so that a decision for all requests would include
 * them.
 */
export const includesUnseenRequest = (now: ParsedApproval, shown: ParsedApproval) =>
  now.similarCount > shown.similarCount || now.similarDetails.some((detail) => !shown.similarDetails.includes(detail))

/**
 * Returns the vouchers as the user sees them, so that they can be compared with the newest version before they are
 * issued. Omits the links, which can be different in each response.
 */
export const vouchersWithoutLinks = ({ vouchers, totals }: ParsedApproval) => [
  vouchers.map(({ url, ...voucher }) => voucher),
  totals,
]
