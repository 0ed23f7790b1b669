import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'

type Missing = null | undefined

const QUANTITY = /^(\d{1,9})(?:[.,](\d{1,6}))?$/

export const formatAmount = (cents: Cents | Missing, currency?: string | null) =>
  formatCents(cents, currency || 'ARS', 'Sin importe')

/** Whole, at most 100, and 0 where nothing was billed. */
export const collectedPercent = ({
  billedCents,
  collectedCents,
}: Record<'billedCents' | 'collectedCents', Cents | Missing>) =>
  billedCents && billedCents > 0 ? Math.min(100, Math.round(((collectedCents ?? 0) * 100) / billedCents)) : 0

/** Null for a blank, an unreadable or a negative amount: what a voucher takes back is a credit note. */
export const parseMoneyCents = (text: string | Missing): number | null =>
  !text || text.includes('-') ? null : (parseAmount(text).cents ?? null)

/** "1234.50". Put together from the digits, since a division would lose the last cent of a very large amount. */
export function centsToText(cents: Cents | Missing): string {
  if (cents == null) return ''
  const digits = String(Math.abs(Math.round(cents))).padStart(3, '0')
  return `${cents < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`
}

/** Millionths, above zero. A quantity has no thousands: its point or comma is always the decimal mark. */
export function parseQuantityMicros(value: string | number | Missing): bigint | null {
  const [, whole, decimals = ''] = QUANTITY.exec(String(value ?? '').trim()) ?? []
  return (whole && BigInt(whole + decimals.padEnd(6, '0'))) || null
}

/** To the nearest integer, halves up; null when that is more than a number holds exactly. */
export function divideRounded(numerator: bigint, divisor: bigint): number | null {
  const quotient = Number((numerator + divisor / 2n) / divisor)
  return Number.isSafeInteger(quotient) ? quotient : null
}

/** With a point between the thousands, in every region. */
export const formatCount = (count: number) => formatNumber(count, 0, 'es-AR')
