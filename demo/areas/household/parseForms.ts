/*
 * Turns the forms of the household routes into typed records, or rejects the request with a
 * message for the user. Each parser picks the fields it knows, so others that were sent are not
 * stored. Ids are added by the routes.
 */
import { isValidDay } from '#locale/calendar.ts'
import { rejectRequest } from '../../demo.ts'
import type { parseEditForm } from '../../routes/parseEditForm.ts'
import { requireInteger, requireOneOf } from '../../routes/requestValues.ts'

type Sent = Awaited<ReturnType<typeof parseEditForm>>

export const parseCurrency = (sent: unknown): string =>
  requireOneOf(['ARS', 'USD', 'EUR'], sent, 'No conocemos esa moneda.')

/**
 * Shared by movements and subscriptions. The amount is in cents and at least 1, so whether money
 * comes in or goes out depends on `kind`, not on a sign.
 */
const parseCharge = ({ body, required }: Sent) => ({
  title: required('title', 'la descripción'),
  category: required('category', 'la categoría'),
  amountCents: requireInteger(body.amountCents, 1, Infinity, 'El importe tiene que ser mayor que cero.'),
  currency: parseCurrency(body.currency),
})

export function parseMovement(sent: Sent) {
  const { body, text, required } = sent
  const date = required('date', 'la fecha')
  if (!isValidDay(date)) rejectRequest(400, 'Esa fecha no existe.')
  const kind = requireOneOf(['income', 'expense'], body.kind, 'No conocemos ese tipo de movimiento.')
  const paymentMethod = requireOneOf(
    ['efectivo', 'debito', 'credito', 'transferencia', 'billetera'],
    body.paymentMethod,
    'No conocemos ese medio de pago.',
  )
  // A missing number means one installment, but a 0 that was sent is still rejected.
  const installmentsTotal = requireInteger(body.installmentsTotal ?? 1, 1, 48, 'Las cuotas van de 1 a 48.')
  // The month view splits any movement with several installments, so this keeps income and cash
  // payments whole.
  if (installmentsTotal > 1 && (kind !== 'expense' || paymentMethod !== 'credito')) {
    rejectRequest(400, 'Solo un gasto con tarjeta de crédito puede ir en cuotas.')
  }
  return { ...parseCharge(sent), kind, date, paymentMethod, installmentsTotal, cardName: text('cardName') }
}

/**
 * Here 0 is valid, unlike in a charge, because the budget route takes it as a request to remove
 * the limit.
 */
export const parseBudgetLimit = ({ body, required }: Sent) => ({
  category: required('category', 'la categoría'),
  currency: parseCurrency(body.currency),
  limitCents: requireInteger(body.limitCents, 0, Infinity, 'El tope no puede ser negativo.'),
})

export const parseSubscription = (sent: Sent) => ({
  ...parseCharge(sent),
  frequency: requireOneOf(['mensual', 'anual', 'semanal'], sent.body.frequency, 'No conocemos esa frecuencia.'),
  billingDay: requireInteger(sent.body.billingDay, 1, 31, 'El día va del 1 al 31.'),
})

/**
 * The balance may be negative, as in an overdrawn account.
 */
export const parseAccount = ({ body, required }: Sent) => ({
  name: required('name', 'el nombre'),
  kind: requireOneOf(
    ['banco', 'billetera', 'efectivo', 'inversion', 'deuda'],
    body.kind,
    'No conocemos ese tipo de cuenta.',
  ),
  balanceCents: requireInteger(body.balanceCents, -Infinity, Infinity, 'El saldo tiene que ser un número.'),
  currency: parseCurrency(body.currency),
})
