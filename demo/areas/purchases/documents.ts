// The files that the company sends: transfers to the bank, and withholding certificates to suppliers.
import { html } from 'hono/html'
import { formatCsv } from '#locale/csv.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { WITHHOLDING_TYPES } from '#workspaces/purchases/labels.ts'
import type { BankBatch, BankBatchRequest } from '#workspaces/purchases/records.ts'
import type { Company } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import { owedCentsPerOrder } from '../../company/trade/calculations.ts'
import type { Order } from '../../company/trade/transactions.ts'
import { rejectRequest } from '../../demo.ts'
import { renderPlainPage } from '../../renderPlainPage.ts'
import { findById } from '../../routes/requestValues.ts'
import { netCents, type PaymentOrder, withholdingRows } from './paymentOrders.ts'

type BatchFields = { company: Company; format: BankBatchRequest['formato']; origin: string }

/**
 * Rejects a payment order that exceeds the debt of its purchase order. Earlier payment orders in the same file reduce
 * the debt.
 */
function requireStillOwed({ number, state, order, grossCents }: PaymentOrder, owed: Map<Order, number>) {
  if (!order || state === 'pagada') return
  const left = (owed.get(order) ?? 0) - grossCents
  if (left < 0)
    rejectRequest(
      409,
      `La orden de pago #${number} supera lo que se debe de la orden de compra #${order.number}. Sacala del lote.`,
    )
  owed.set(order, left)
}

/** Returns one line for each transfer. No bank's real format is imitated: the formats differ only in name and type. */
export function createBankBatch(orders: PaymentOrder[], { company, format, origin }: BatchFields): BankBatch {
  const currency = orders[0]?.currency ?? rejectRequest(400, 'Elegí al menos una orden de pago.')
  const owed = owedCentsPerOrder(company.trade)
  const lines = orders.map((order) => {
    const { number, state, supplier } = order
    if (order.method !== 'transferencia' || (state !== 'aprobada' && state !== 'pagada'))
      rejectRequest(409, `La orden de pago #${number} no es una transferencia aprobada. Sacala del lote.`)
    if (order.currency !== currency)
      rejectRequest(400, 'Un lote no puede mezclar pesos y dólares: armá uno por moneda.')
    if (order.company !== orders[0]?.company) {
      const owner = company.organization.companies.find(({ id }) => id === order.company)
      rejectRequest(400, `La orden de pago #${number} es de ${owner?.nombre}: armá un lote por empresa.`)
    }
    requireStillOwed(order, owed)
    if (!supplier.cbu)
      rejectRequest(409, `${supplier.name} no tiene CBU. Cargalo, o sacá del lote la orden de pago #${number}.`)
    return [
      origin,
      supplier.cbu,
      supplier.taxId,
      supplier.name,
      currency,
      (netCents(order) / 100).toFixed(2),
      `OP ${number}`,
    ]
  })
  const isCsv = format === 'csv_estandar'
  return {
    contenido: lines.map((line) => `${formatCsv([line], 'comma')}\r\n`).join(''),
    mime: isCsv ? 'text/csv' : 'text/plain',
    filename: `lote-${format}-${company.demo.today()}.${isCsv ? 'csv' : 'txt'}`,
    cantidad: orders.length,
    totalNetoCentavos: sumOf(orders, netCents),
    moneda: currency,
  }
}

export function renderWithholdingCertificate(
  { trade, organization }: Company,
  order: PaymentOrder,
  withholdingId: string,
) {
  const withholding = findById(withholdingRows(order), withholdingId, 'esa retención')
  const { supplier, currency, paid } = order
  const withholdingAgent = trade.issuers.find(({ company }) => company === order.company)
  const facts = {
    'Agente de retención': withholdingAgent
      ? `${withholdingAgent.name}, CUIT ${withholdingAgent.taxId}`
      : organization.name,
    'Sujeto retenido': `${supplier.name}, CUIT ${supplier.taxId || MISSING}`,
    Impuesto: `${WITHHOLDING_TYPES[withholding.tipo]} ${withholding.jurisdiccion}`,
    'Orden de pago': `OP #${order.number}`,
    'Fecha de pago': formatDate(paid?.date),
    'Base imponible': formatCents(withholding.baseCentavos, currency),
    'Mínimo no imponible': formatCents(withholding.minimoNoImponibleCentavos, currency),
    Alícuota: `${formatNumber(withholding.alicuotaBp / 100, 2)} %`,
    'Importe retenido': formatCents(withholding.montoCentavos, currency),
  }
  return renderPlainPage(
    'Certificado de retención',
    html`<p>${paid ? `N.º ${withholding.certificadoNumero}` : 'Sin numerar: la orden de pago no está pagada.'}</p>
      <article>${Object.entries(facts).map(([name, fact]) => html`<p>${name}: <strong>${fact}</strong></p>`)}</article>
      <p>Es un documento de demostración, sin validez fiscal.</p>`,
  )
}
