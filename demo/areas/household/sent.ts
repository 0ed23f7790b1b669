/*
 * Reads the fields of a household form and returns a record with checked values, or refuses with
 * status 400 and a message in Spanish. Two small helpers do the checking, one for words from a
 * fixed list and one for whole numbers within a range. The exported functions combine them for
 * each kind of record.
 */
import { isRealDay } from '#locale/calendar.ts'
import { refuse } from '../../demo.ts'
import type { sentFields } from '../../routes/sentFields.ts'

type Sent = Awaited<ReturnType<typeof sentFields>>

/**
 * Compares strictly and returns the word from the list, which gives the result its narrow type.
 */
const oneOf = <Word extends string>(sent: unknown, words: Word[], what: string) =>
  words.find((word) => word === sent) ?? refuse(400, `No conocemos ${what}.`)

/**
 * Numbers sent as text are refused, and so are fractions and NaN. With infinite bounds, the limit
 * is still that of safe integers, 2^53 - 1 in either direction.
 */
const whole = (sent: unknown, least: number, most: number, complaint: string) =>
  Number.isSafeInteger(sent) && least <= Number(sent) && Number(sent) <= most ? Number(sent) : refuse(400, complaint)

export const currencySent = (sent: unknown): string => oneOf(sent, ['ARS', 'USD', 'EUR'], 'esa moneda')

const charge = ({ body, required }: Sent) => ({
  title: required('title', 'la descripción'),
  category: required('category', 'la categoría'),
  amountCents: whole(body.amountCents, 1, Infinity, 'El importe tiene que ser mayor que cero.'),
  currency: currencySent(body.currency),
})

export function sentMovement(sent: Sent) {
  const { body, text, required } = sent
  const date = required('date', 'la fecha')
  if (!isRealDay(date)) refuse(400, 'Esa fecha no existe.')
  const kind = oneOf(body.kind, ['income', 'expense'], 'ese tipo de movimiento')
  const paymentMethod = oneOf(
    body.paymentMethod,
    ['efectivo', 'debito', 'credito', 'transferencia', 'billetera'],
    'ese medio de pago',
  )
  // The default applies only when the field is missing or null. A 0 falls below the minimum and is
  // refused.
  const installmentsTotal = whole(body.installmentsTotal ?? 1, 1, 48, 'Las cuotas van de 1 a 48.')
  if (installmentsTotal > 1 && (kind !== 'expense' || paymentMethod !== 'credito')) {
    refuse(400, 'Solo un gasto con tarjeta de crédito puede ir en cuotas.')
  }
  return { ...charge(sent), kind, date, paymentMethod, installmentsTotal, cardName: text('cardName') }
}

/**
 * A limit may be 0, while a charge needs at least one cent.
 */
export const sentLimit = ({ body, required }: Sent) => ({
  category: required('category', 'la categoría'),
  currency: currencySent(body.currency),
  limitCents: whole(body.limitCents, 0, Infinity, 'El tope no puede ser negativo.'),
})

/**
 * Day 31 is accepted whatever the frequency, without checking that a given month has it.
 */
export const sentSubscription = (sent: Sent) => ({
  ...charge(sent),
  frequency: oneOf(sent.body.frequency, ['mensual', 'anual', 'semanal'], 'esa frecuencia'),
  billingDay: whole(sent.body.billingDay, 1, 31, 'El día va del 1 al 31.'),
})

export const sentAccount = ({ body, required }: Sent) => ({
  name: required('name', 'el nombre'),
  kind: oneOf(body.kind, ['banco', 'billetera', 'efectivo', 'inversion', 'deuda'], 'ese tipo de cuenta'),
  balanceCents: whole(body.balanceCents, -Infinity, Infinity, 'El saldo tiene que ser un número.'),
  currency: currencySent(body.currency),
})
