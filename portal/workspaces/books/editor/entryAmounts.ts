import { formatTypedCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { parseAmount } from '#locale/parseAmount.ts'
import { maxAmountCents } from '../booksLabels.ts'

/** The books are kept in Argentine pesos, so "1.234" is over a thousand in whichever region it is typed. */
const BOOKS_LOCALE = 'es-AR'
const BEYOND_COUNTING = /^\d{14}|^\d{1,3}([., ]\d{3}){4}/

function fail(message: string): never {
  throw new Error(message)
}

function textOf(value: unknown): string {
  if (typeof value === 'string') return value.trim().replace(/^\$\s*/, '')
  if (typeof value !== 'number') return ''
  if (!Number.isFinite(value)) fail('El importe no es un número válido.')
  if (String(value).includes('e')) fail('Escribí el importe sin notación científica.')
  // A number's point is its decimal mark, also before three digits.
  return String(value).replace('.', ',')
}

/** Cents above zero, or an error that says what to type instead. */
export function parseAmountToCents(value: unknown): number {
  const text = textOf(value) || fail('Falta el importe.')
  if (text.startsWith('-')) {
    fail('Los importes de un asiento no son negativos: un reverso se anota del otro lado (debe o haber).')
  }
  const cents = /^\d/.test(text) ? parseAmount(text, BOOKS_LOCALE).cents : undefined
  if (cents === undefined ? BEYOND_COUNTING.test(text) : cents > maxAmountCents) fail('El importe es demasiado grande.')
  if (cents === undefined) {
    fail(
      `No pude leer el importe «${value}»: escribilo como 1234,56 (con coma para los centavos y dos decimales como máximo).`,
    )
  }
  return cents || fail('Cada línea tiene que tener un importe mayor que cero.')
}

export function parseLineAmount(text: string): { centavos: Cents; error: string } {
  if (!text.trim()) return { centavos: 0, error: '' }
  try {
    // "12," is on its way to "12,50": the totals must not blink at the mark.
    return { centavos: parseAmountToCents(text.replace(/(?<=\d)[.,]$/, '')), error: '' }
  } catch (error) {
    return { centavos: 0, error: (error as Error).message }
  }
}

/** "1234,56", and nothing for zero. */
export const amountAsTyped = (cents: Cents) => (cents ? (cents / 100).toFixed(2).replace('.', ',') : '')

/** With the marks of the totals below it, and nothing for zero. Two decimals make it readable in any region. */
export const amountInFull = (cents: Cents) => (cents ? formatTypedCents(cents) : '')
