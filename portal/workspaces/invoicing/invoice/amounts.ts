import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'

type Missing = null | undefined

const QUANTITY = /^(\d{1,9})(?:[.,](\d{1,6}))?$/

export const formatAmount = (cents: Cents | Missing, currency?: string | null) =>
  formatCents(cents, currency || 'ARS', 'Sin importe')

/** Returns the collected share of the billed amount, as a whole number from 0 to 100. It is 0 if nothing was billed. */
export const collectedPercent = ({
  billedCents,
  collectedCents,
}: Record<'billedCents' | 'collectedCents', Cents | Missing>) =>
  billedCents && billedCents > 0 ? Math.min(100, Math.round(((collectedCents ?? 0) * 100) / billedCents)) : 0

/**
 * Parses a typed amount. Returns null if it is empty, invalid or negative. To return money, users create a credit note
 * instead.
 */
export const parseMoneyCents = (text: string | Missing): number | null =>
  !text || text.includes('-') ? null : (parseAmount(text).cents ?? null)

/**
 * Formats cents as "1234.50". Builds the text from the digits, because a division is inexact for very large amounts.
 */
export function centsToText(cents: Cents | Missing): string {
  if (cents == null) return ''
  const digits = String(Math.abs(Math.round(cents))).padStart(3, '0')
  return `${cents < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`
}

/**
 * Parses a quantity above zero into millionths. A point or comma is always a decimal separator, never a thousands
 * separator.
 */
export function parseQuantityMicros(value: string | number | Missing): bigint | null {
  const [, whole, decimals = ''] = QUANTITY.exec(String(value ?? '').trim()) ?? []
  return (whole && BigInt(whole + decimals.padEnd(6, '0'))) || null
}

/** Divides and rounds half up. Returns null if the result is too large for an exact number. */
export function divideRounded(numerator: bigint, divisor: bigint): number | null {
  const quotient = Number((numerator + divisor / 2n) / divisor)
  return Number.isSafeInteger(quotient) ? quotient : null
}

/** Formats a count with points between the thousands, regardless of the region of the user. */
export const formatCount = (count: number) => formatNumber(count, 0, 'es-AR')
