import { digitsOf } from '#base/text.ts'
import {
  createTaxIdResult,
  distanceToMultipleOf11,
  isSameDigitRepeated,
  numbersDownToTwo,
  reverseText,
  weightedSum,
} from './checkDigits.ts'

const CUIT_WEIGHTS = [5, 4, 3, 2, 7, 6, 5, 4, 3, 2]
const CLABE_WEIGHTS = [3, 7, 1, 3, 7, 1, 3, 7, 1, 3, 7, 1, 3, 7, 1, 3, 7]
const NIT_WEIGHTS = [3, 7, 13, 17, 19, 23, 29, 37, 41, 43, 47, 53, 59, 67, 71]
const CNPJ_WEIGHTS = [6, 5, 4, 3, 2, 9, 8, 7, 6, 5, 4, 3, 2]
const CHILE_WEIGHTS = [2, 3, 4, 5, 6, 7, 2, 3]
const URUGUAY_WEIGHTS = [4, 3, 2, 9, 8, 7, 6, 5, 4, 3, 2]

/** The characters of an RFC. The value of a character is its index here. */
const RFC_ALPHABET = '0123456789ABCDEFGHIJKLMN&OPQRSTUVWXYZ Ñ'
const GENERIC_RFCS = ['XAXX010101000', 'XEXX010101000']
const RFC_KINDS: Record<number, string> = { 12: 'RFC persona moral', 13: 'RFC persona física' }
const MONTH_LENGTHS = [31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31]

/**
 * Whether the digit after the weighted digits is the correct check digit. If the check digit would be 10, the number is
 * invalid.
 */
const hasValidCheckDigit = (digits: string, weights: number[]) =>
  distanceToMultipleOf11(weightedSum(digits, weights)) === Number(digits[weights.length])

/** Like `hasValidCheckDigit`, but for Brazil, where the check digit is 0 instead of 10. */
const hasValidBrazilianCheckDigit = (text: string, weights: number[]) =>
  distanceToMultipleOf11(weightedSum(text, weights)) % 10 === Number(text[weights.length])

export function validateCuit(number: string) {
  const digits = digitsOf(number)
  return createTaxIdResult(
    'CUIT',
    digits,
    [digits.length === 11, 'El CUIT tiene 11 dígitos.'],
    [/^(20|23|24|27|30|33|34)/.test(digits), 'El CUIT debe empezar con 20, 23, 24, 27, 30, 33 o 34.'],
    [hasValidCheckDigit(digits, CUIT_WEIGHTS), 'El dígito verificador del CUIT no coincide.'],
  )
}

export function validateClabe(number: string) {
  const digits = digitsOf(number)
  const check = (10 - (weightedSum(digits, CLABE_WEIGHTS) % 10)) % 10
  return createTaxIdResult(
    'CLABE',
    digits,
    [digits.length === 18, 'La CLABE tiene 18 dígitos.'],
    [check === Number(digits[17]), 'El dígito verificador de la CLABE no coincide.'],
  )
}

export function validateRfc(number: string) {
  const rfc = number.replace(/[\s-]/g, '').toUpperCase()
  const [form, month, day] = /^[A-ZÑ&]{3,4}\d{2}(\d{2})(\d{2})[A-Z\d]{3}$/.exec(rfc) ?? []
  const sum = weightedSum(rfc.padStart(13), numbersDownToTwo(13), (character) => RFC_ALPHABET.indexOf(character))
  return createTaxIdResult(
    RFC_KINDS[rfc.length] ?? 'RFC',
    rfc,
    [Boolean(form), 'El RFC tiene 12 caracteres (empresa) o 13 (persona física): letras, fecha AAMMDD y homoclave.'],
    [
      Number(day) >= 1 && Number(day) <= (MONTH_LENGTHS[Number(month) - 1] ?? 0),
      'La fecha dentro del RFC no es válida.',
    ],
    [
      GENERIC_RFCS.includes(rfc) || rfc.at(-1) === '0123456789A'[distanceToMultipleOf11(sum)],
      'El dígito verificador del RFC no coincide.',
    ],
  )
}

/** Validates a Colombian NIT. Its last digit is the check digit, with or without a hyphen before it. */
export function validateNit(number: string) {
  const digits = digitsOf(number)
  const [body, check] = [digits.slice(0, -1), digits.slice(-1)]
  const rest = weightedSum(reverseText(body), NIT_WEIGHTS) % 11
  return createTaxIdResult(
    'NIT',
    `${body}-${check}`,
    [body.length >= 6 && body.length <= 15, 'El NIT tiene de 6 a 15 dígitos más el dígito de verificación.'],
    [Number(check) === (rest < 2 ? rest : 11 - rest), 'El dígito de verificación del NIT no coincide.'],
  )
}

export function validateCpf(number: string) {
  const digits = digitsOf(number)
  return createTaxIdResult(
    'CPF',
    digits,
    [digits.length === 11, 'El CPF tiene 11 dígitos.'],
    [!isSameDigitRepeated(digits), 'El CPF no puede ser un solo dígito repetido.'],
    [
      hasValidBrazilianCheckDigit(digits, numbersDownToTwo(10)) &&
        hasValidBrazilianCheckDigit(digits, numbersDownToTwo(11)),
      'Los dígitos verificadores del CPF no coinciden.',
    ],
  )
}

export function validateCnpj(number: string) {
  const cnpj = number.replace(/[\s./-]/g, '').toUpperCase()
  const hasForm = /^[A-Z\d]{12}\d{2}$/.test(cnpj)
  return createTaxIdResult(
    hasForm && /[A-Z]/.test(cnpj) ? 'CNPJ alfanumérico' : 'CNPJ',
    cnpj,
    [hasForm, 'El CNPJ tiene 14 caracteres: 12 de cuerpo (números o letras) y 2 dígitos verificadores.'],
    [!isSameDigitRepeated(cnpj), 'El CNPJ no puede ser un solo dígito repetido.'],
    [
      hasValidBrazilianCheckDigit(cnpj, CNPJ_WEIGHTS.slice(1)) && hasValidBrazilianCheckDigit(cnpj, CNPJ_WEIGHTS),
      'Los dígitos verificadores del CNPJ no coinciden.',
    ],
  )
}

export function validateRutChile(number: string) {
  const rut = number.replace(/[\s.]/g, '').toUpperCase()
  const [, body = '', check] = /^(\d{1,8})-?([\dK])$/.exec(rut) ?? []
  return createTaxIdResult(
    'RUT',
    body ? `${Number(body)}-${check}` : rut,
    [Boolean(body), 'El RUT tiene hasta 8 dígitos más el verificador (un número o K).'],
    [
      check === '0123456789K'[distanceToMultipleOf11(weightedSum(reverseText(body), CHILE_WEIGHTS))],
      'El dígito verificador del RUT no coincide.',
    ],
  )
}

export function validateRutUruguay(number: string) {
  const digits = digitsOf(number)
  const office = Number(digits.slice(0, 2))
  return createTaxIdResult(
    'RUT',
    digits,
    [digits.length === 12, 'El RUT de Uruguay tiene 12 dígitos.'],
    [office >= 1 && office <= 21, 'Los dos primeros dígitos del RUT de Uruguay deben estar entre 01 y 21.'],
    [digits.slice(2, 8) !== '000000', 'El número correlativo del RUT no puede ser 000000.'],
    [digits.slice(8, 10) === '00', 'Las posiciones 9 y 10 del RUT de Uruguay deben ser 00.'],
    [hasValidCheckDigit(digits, URUGUAY_WEIGHTS), 'El dígito verificador del RUT no coincide.'],
  )
}

export function validateRuc(number: string) {
  const digits = digitsOf(number)
  const check = (11 - (weightedSum(digits, CUIT_WEIGHTS) % 11)) % 10
  return createTaxIdResult(
    'RUC',
    digits,
    [digits.length === 11, 'El RUC tiene 11 dígitos.'],
    [/^(10|15|16|17|20)/.test(digits), 'El RUC debe empezar con 10, 15, 16, 17 o 20.'],
    [check === Number(digits[10]), 'El dígito verificador del RUC no coincide.'],
  )
}

export function validateEin(number: string) {
  const digits = digitsOf(number)
  return createTaxIdResult(
    'EIN',
    digits.replace(/^(\d{2})(\d{7})$/, '$1-$2'),
    [digits.length === 9, 'El EIN tiene 9 dígitos (formato 12-3456789).'],
    [!digits.startsWith('00'), 'Ningún EIN empieza con 00.'],
  )
}
