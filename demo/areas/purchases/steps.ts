// The steps of a payment order, from draft to payment. Each one checks everything first, and changes nothing if it
// fails.
import { asList, asRecord, asText } from '#base/values.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { PAYMENT_ORDER_STATES, SUPPLIER_PAYMENT_METHODS, WITHHOLDING_TYPES } from '#workspaces/purchases/labels.ts'
import type { NewWithholding } from '#workspaces/purchases/records.ts'
import { paySupplier, requirePayableOrder } from '../../company/trade/actions/payments.ts'
import { requireCompanyId, requireValidAmounts, requireValidCurrency } from '../../company/trade/actions/validation.ts'
import { owedCentsForOrder } from '../../company/trade/calculations.ts'
import type { Currency } from '../../company/trade/records.ts'
import { rejectRequest } from '../../demo.ts'
import { numberOrNaN, requireKeyOf, requirePositiveCents } from '../../routes/requestValues.ts'
import {
  addPaymentOrder,
  markPaymentOrderPaid,
  netCents,
  type PaymentOrder,
  sumWithheldCents,
} from './paymentOrders.ts'
import type { WriteContext } from './requests.ts'
import { paymentOrdersOf } from './seed.ts'

function parseWithholding(sent: Record<string, unknown>): NewWithholding {
  // A figure that isn't a number becomes NaN, which is left to requireValidAmounts to refuse
  // before the type is checked.
  const figures = {
    baseCentavos: numberOrNaN(sent.baseCentavos),
    minimoNoImponibleCentavos: numberOrNaN(sent.minimoNoImponibleCentavos),
    alicuotaBp: numberOrNaN(sent.alicuotaBp),
  }
  requireValidAmounts(...Object.values(figures))
  const tipo = requireKeyOf(WITHHOLDING_TYPES, sent.tipo, 'Elegí el tipo de retención.')
  return { tipo, jurisdiccion: asText(sent.jurisdiccion), regimen: asText(sent.regimen), ...figures }
}

export function createPaymentOrder({ company, body, user, buyer, findSupplier, findOrder }: WriteContext) {
  const [item, another] = asList(body.items).map(asRecord)
  if (!item || another) rejectRequest(400, 'Cada orden de pago lleva un solo comprobante.')
  const supplier = findSupplier(body.supplierId)
  const order = item.orderId ? findOrder(item.orderId) : null
  // The cast proves nothing about the sent currency. requireValidCurrency has to run before the
  // order check and the message below rely on it.
  const [currency, grossCents] = [body.moneda as Currency, requirePositiveCents(item.montoCentavos)]
  const withholdings = asList(body.retenciones).map(asRecord).map(parseWithholding)
  requireValidCurrency(currency)
  requireValidAmounts(grossCents)
  // Withholdings may equal the gross amount but not exceed it: with 10000 cents gross, 10000
  // withheld passes and 10001 is refused.
  if (sumWithheldCents({ withholdings }) > grossCents) rejectRequest(400, 'Las retenciones superan el importe bruto.')
  if (order) requirePayableOrder(order, supplier, currency)
  // Without a purchase order there is no debt to compare with, so the limit is the amount itself
  // and the next check can't fail. With an order that owes 50000 cents, 50000 passes and 50001
  // gets a 409.
  const owed = order ? owedCentsForOrder(company.trade, order) : grossCents
  if (grossCents > owed)
    rejectRequest(409, `El importe supera el saldo pendiente, que es de ${formatCents(owed, currency)}.`)
  // The payment method is checked while this object is built, so a bad one fails before anything
  // is added. Dual control stays on unless the body says exactly false; a missing value or the
  // text 'false' keeps it on.
  return addPaymentOrder(paymentOrdersOf(company, company.demo), {
    company: order?.company ?? requireCompanyId(company, buyer),
    date: company.demo.today(),
    state: 'borrador',
    supplier,
    order,
    currency,
    grossCents,
    withholdings,
    voucher: asText(item.comprobante),
    description: asText(item.descripcion),
    method: requireKeyOf(SUPPLIER_PAYMENT_METHODS, body.medio, 'Elegí un medio de pago.'),
    reference: asText(body.referencia),
    dualControl: body.requiereDobleControl !== false,
    author: user,
  })
}

/**
 * `needs` is the permission that the caller has to check, since applyPaymentOrderStep reads only
 * `from` and `apply`.
 */
type Step = {
  needs: Permission
  from: Array<PaymentOrder['state']>
  apply: (order: PaymentOrder, request: WriteContext) => unknown
}

/**
 * An order with dual control goes from 'borrador' through 'pendiente_aprobacion' and 'aprobada' to
 * payment, while one without it can be paid straight from the draft. A rejected order can be sent
 * again. No step starts from 'anulada', so a cancelled order stays so.
 */
export const PAYMENT_ORDER_STEPS: Record<string, Step> = {
  enviar: {
    needs: 'editar_datos',
    from: ['borrador', 'rechazada'],
    apply: (order) => Object.assign(order, { state: 'pendiente_aprobacion', rejection: undefined }),
  },
  aprobar: {
    needs: 'aprobar_datos',
    from: ['pendiente_aprobacion'],
    apply(order, { user }) {
      if (order.dualControl && order.author.username === user.username)
        rejectRequest(409, 'Esta orden exige doble control: tiene que aprobarla otra persona.')
      Object.assign(order, { state: 'aprobada', approvedBy: user.name })
    },
  },
  rechazar: {
    needs: 'aprobar_datos',
    from: ['pendiente_aprobacion'],
    apply(order, { body }) {
      // rejectRequest interrupts the assignment when the reason is blank, so neither the reason
      // nor the state changes.
      order.rejection = asText(body.motivo).trim() || rejectRequest(400, 'Indicá el motivo del rechazo.')
      order.state = 'rechazada'
    },
  },
  pagar: {
    needs: 'editar_datos',
    from: ['borrador', 'aprobada'],
    apply(order, { company, user }) {
      if (order.state === 'borrador' && order.dualControl)
        rejectRequest(409, 'Esta orden exige doble control: falta que alguien la apruebe.')
      const { supplier, currency, method } = order
      // Pays first, so that a refusal by paySupplier leaves the payment order unmarked. The
      // withheld part goes separately from the net amount because it reduces the debt too.
      const { date } = paySupplier(company, {
        supplier,
        currency,
        method,
        company: order.company,
        order: order.order,
        cents: netCents(order),
        withheldCents: sumWithheldCents(order),
        reference: `OP #${order.number}`,
      })
      markPaymentOrderPaid(paymentOrdersOf(company, company.demo), order, user.name, date)
    },
  },
  anular: {
    needs: 'editar_datos',
    from: ['borrador', 'pendiente_aprobacion', 'aprobada', 'rechazada'],
    apply: (order) => Object.assign(order, { state: 'anulada' }),
  },
}

export function applyPaymentOrderStep({ from, apply }: Step, order: PaymentOrder, request: WriteContext) {
  const { label } = PAYMENT_ORDER_STATES[order.state]
  if (!from.includes(order.state))
    rejectRequest(409, `La orden de pago #${order.number} está en estado «${label}» y ya no admite ese paso.`)
  // Changes the order in place; what `apply` returns is ignored.
  apply(order, request)
  return order
}
