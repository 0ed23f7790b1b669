// Made-up numbers with valid check digits, because screens and exported files check them.

import { asText } from '#base/values.ts'
import type { Random } from './random.ts'

/** Returns the sum of the digits, each multiplied by its weight. The weights repeat, starting at the first digit. */
const weightedSum = (digits: string, weights: number[]) =>
  digits.split('').reduce((sum, digit, index) => sum + Number(digit) * (weights[index % weights.length] ?? 0), 0)

const appendCheckDigit = (digits: string, weights: number[]) =>
  digits + ((10 - (weightedSum(digits, weights) % 10)) % 10)

const taxIdCheckDigit = (digits: string) => (11 - (weightedSum(digits, [5, 4, 3, 2, 7, 6]) % 11)) % 11

/** Returns only the digits of a typed or sent text. */
export const extractDigits = (typed: unknown) => asText(typed).replace(/\D/g, '')

/** Checks that a tax id has eleven digits, without dashes, and a valid check digit. */
export const isTaxId = (digits: string) =>
  /^\d{11}$/.test(digits) && taxIdCheckDigit(digits.slice(0, 10)) === Number(digits[10])

/** Returns a made-up CUIT. Those of companies start with 30, those of people with 20. */
export function randomTaxId(random: Random, kind: '30' | '20' = '30'): string {
  const number = kind === '30' ? random.between(60_000_000, 71_999_999) : random.between(18_000_000, 39_999_999)
  const check = taxIdCheckDigit(kind + number)
  return check === 10 ? randomTaxId(random, kind) : `${kind}-${number}-${check}`
}

export const randomCbu = (random: Random, bankCode = random.pick(['007', '011', '017', '072', '285'])) =>
  appendCheckDigit(`${bankCode}0${random.between(100, 999)}`, [7, 1, 3, 9]) +
  appendCheckDigit(`200000${random.between(1_000_000, 9_999_999)}`, [3, 9, 7, 1])

/** Returns an EAN-13 barcode from the range that is reserved for use inside a shop. */
export const createSampleBarcode = (serial: number) => appendCheckDigit(String(200_417_000_000 + serial), [1, 3])
