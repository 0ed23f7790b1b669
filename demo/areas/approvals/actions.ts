// What the agent offers to do with the company's records. Each action does exactly what its card showed, or fails.
// The details begin with the amount, so that a long name cannot push it out of sight.
import { asList, asRecord } from '#base/values.ts'
import { path } from '#core/api/path.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { formatMoney } from '../../agent/recordsForQuestion.ts'
import type { Company } from '../../company/company.ts'
import { sumOf } from '../../company/sums.ts'
import { issueInvoice } from '../../company/trade/actions/invoices.ts'
import { paySupplier, registerPayment } from '../../company/trade/actions/payments.ts'
import type { Invoice, Order } from '../../company/trade/transactions.ts'
import { formatVoucherNumber, voucherType } from '../../company/trade/vouchers.ts'
import { rejectRequest } from '../../demo.ts'
import type { Action } from '../approvals.ts'

export function createSupplierPaymentAction(company: Company, order: Order, cents: number): Action {
  const { supplier, currency, number, due } = order
  const amount = formatMoney(cents, currency)
  return {
    titulo: 'Registrar un pago a un proveedor',
    detalle: `Importe: ${amount}\nProveedor: ${supplier.name}, CUIT ${supplier.taxId || MISSING}\nOrden de compra: #${number}, vence el ${formatDate(due)}\nMedio: transferencia`,
    siempre: true,
    run() {
      paySupplier(company, { supplier, currency, order, cents })
      return `Registré el pago de **${amount}** a ${supplier.name}.`
    },
  }
}

export function createCollectionAction(company: Company, invoice: Invoice, cents: number): Action {
  const amount = formatMoney(cents, invoice.currency)
  return {
    titulo: 'Registrar un cobro',
    detalle: `Importe: ${amount}\nCliente: ${invoice.customer.name}\nFactura: ${formatVoucherNumber(invoice)}`,
    siempre: true,
    run() {
      registerPayment(company, invoice, { cents })
      return `Registré el cobro de **${amount}** de ${invoice.customer.name}.`
    },
  }
}

const describeArcaResult = (invoice: Invoice) =>
  `- ${invoice.customer.name}: ${invoice.cae ? `**${formatVoucherNumber(invoice)}**, CAE ${invoice.cae}` : invoice.error}`

export function createIssueInvoicesAction(company: Company, drafts: Invoice[]): Action {
  const shownVersions = drafts.map(({ version }) => version)
  return {
    titulo: 'Emitir comprobantes',
    detalle: drafts
      .map((draft) => `${draft.customer.name}: ${formatMoney(draft.totalCents, draft.currency)}`)
      .join('\n'),
    presentacion: {
      tipo: 'emision_comprobantes',
      comprobantes: drafts.map(({ id, type, customer, lines, totalCents, currency, date, due, issuer, details }) => ({
        cliente: customer.name,
        abrir: path`/facturacion?invoice=${id}`,
        conceptos: [
          ...lines.map(({ description, quantity }) => `${formatNumber(quantity, 3)} × ${description}`),
          // The voucher also tells the customer where to pay. This could be a stranger's bank account.
          ...asList(details.taxes).map((tax) => asRecord(tax).description),
          details.notes,
          ...Object.values(asRecord(details.paymentCoupon)),
        ].filter(Boolean),
        totalCentavos: totalCents,
        moneda: currency,
        estado: `${voucherType(type)?.name} del ${formatDate(date)}, vence el ${formatDate(due)}, de ${issuer.name}`,
      })),
      totales: [...Map.groupBy(drafts, ({ currency }) => currency)].map(([moneda, alike]) => ({
        moneda,
        totalCentavos: sumOf(alike, ({ totalCents }) => totalCents),
      })),
    },
    async run() {
      const changed = drafts.find(({ version }, index) => version !== shownVersions[index])
      const address = changed && path`/facturacion?invoice=${changed.id}`
      if (address)
        rejectRequest(
          409,
          `Cambió [un borrador](${address}) desde que te lo mostré. No emití nada: podés hacerlo desde ahí.`,
        )
      const ended = await Promise.all(drafts.map((draft) => issueInvoice(company, draft)))
      return `ARCA respondió:\n\n${ended.map(describeArcaResult).join('\n')}`
    },
    // If a draft was issued or discarded since, keep the shown versions, so that `run` fails.
    refresh: () =>
      drafts.every(({ state }) => state === 'draft') ? createIssueInvoicesAction(company, drafts) : undefined,
  }
}
