import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { maxAmountCents } from '../booksLabels.ts'

/** The books are in Argentine pesos, so "1.234" is more than a thousand in every region. */
const BOOKS_LOCALE = 'es-AR'
const TOO_MANY_DIGITS = /^\d{14}|^\d{1,3}([., ]\d{3}){4}/

function throwError(message: string): never {
  throw new Error(message)
}

function normalizeAmountText(value: unknown): string {
  if (typeof value === 'string') return value.trim().replace(/^\$\s*/, '')
  if (typeof value !== 'number') return ''
  if (!Number.isFinite(value)) throwError('El importe no es un número válido.')
  if (String(value).includes('e')) throwError('Escribí el importe sin notación científica.')
  // In a value of type number, the point is always the decimal mark, even before three digits.
  return String(value).replace('.', ',')
}

/** Parses an amount to cents above zero. Throws an error that tells the user what to type instead. */
export function parseAmountToCents(value: unknown): number {
  const text = normalizeAmountText(value) || throwError('Falta el importe.')
  if (text.startsWith('-')) {
    throwError('Los importes de un asiento no son negativos: un reverso se anota del otro lado (debe o haber).')
  }
  const cents = /^\d/.test(text) ? parseAmount(text, BOOKS_LOCALE).cents : undefined
  if (cents === undefined ? TOO_MANY_DIGITS.test(text) : cents > maxAmountCents)
    throwError('El importe es demasiado grande.')
  if (cents === undefined) {
    throwError(
      `No pude leer el importe «${value}»: escribilo como 1234,56 (con coma para los centavos y dos decimales como máximo).`,
    )
  }
  return cents || throwError('Cada línea tiene que tener un importe mayor que cero.')
}

export function parseLineAmount(text: string): { centavos: Cents; error: string } {
  if (!text.trim()) return { centavos: 0, error: '' }
  try {
    // The user may be about to type "12,50". Accept "12,", so that the totals do not flicker at the comma.
    return { centavos: parseAmountToCents(text.replace(/(?<=\d)[.,]$/, '')), error: '' }
  } catch (error) {
    return { centavos: 0, error: (error as Error).message }
  }
}

/** Returns "1234,56", without thousands separators. Zero is an empty text. */
export const formatPlainAmount = (cents: Cents) => (cents ? (cents / 100).toFixed(2).replace('.', ',') : '')
