import { daysBetween } from '#locale/calendar.ts'
import { ACCOUNTS } from './accounts.ts'
import type { Check, Payment, SupplierPayment } from './transactions.ts'

/** Returns the check's status as its bank words it. */
function bankStatusText({ account, direction, state }: Check) {
  const paid = state === 'pagado'
  if (!account || ACCOUNTS[account].platform !== 'Galicia') return paid ? 'PAGADO' : 'ACTIVO'
  if (direction === 'recibido') return paid ? 'Acreditado' : 'En custodia'
  return paid ? 'Debitado' : 'Por debitar'
}

/** Returns the check for a payment, before any bank has reported it. */
export function createCheck(payment: Payment | SupplierPayment, due: string, number: string | null): Check {
  const { company, currency, date, cents, account } = payment
  const received = payment.kind === 'payment'
  const check: Check = {
    kind: 'check',
    id: '',
    company,
    currency,
    date,
    direction: received ? 'recibido' : 'emitido',
    type: daysBetween(date, due) > 5 ? 'CPD' : 'CC',
    number,
    account,
    drawnOn: null,
    counterparty: received ? payment.invoice.customer : payment.supplier,
    concept: received ? 'Cobro de factura' : 'Pago a proveedor',
    due,
    cents,
    status: '',
    state: 'activo',
    payment,
    bankedOn: null,
  }
  check.status = bankStatusText(check)
  return check
}

/** Whether the bank should have paid the check by that day. */
export const isDueAtBank = ({ state, undeposited, due, cents }: Check, day: string) =>
  state === 'activo' && !undeposited && due !== null && due <= day && cents !== null

/** Marks a check as paid once the bank has reported it. Otherwise it would still count among the expected payments. */
export function markCheckPaid(check: Check) {
  check.state = 'pagado'
  check.status = bankStatusText(check)
}

/** Marks a check as not paid by the bank. */
export function markCheckUnpaid(check: Check, state: Check['state'], status?: string) {
  Object.assign(check, { state, bankedOn: null })
  check.status = status ?? bankStatusText(check)
}
