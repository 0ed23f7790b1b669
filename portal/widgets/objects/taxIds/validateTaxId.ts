import { digitsOf } from '#base/text.ts'
import { createTaxIdResult, type TaxIdResult } from './checkDigits.ts'
import * as rules from './countryRules.ts'

const ANY_KIND = 'Identificador fiscal'

const isClabe = (number: string) => /^\d[\d\s-]*$/.test(number) && digitsOf(number).length === 18
const isCpf = (number: string) => digitsOf(number).length <= 11 && !/[a-z]/i.test(number)

const BY_COUNTRY = new Map<string, (number: string) => TaxIdResult>([
  ['AR', rules.validateCuit],
  ['MX', (number) => (isClabe(number) ? rules.validateClabe(number) : rules.validateRfc(number))],
  ['CO', rules.validateNit],
  ['BR', (number) => (isCpf(number) ? rules.validateCpf(number) : rules.validateCnpj(number))],
  ['CL', rules.validateRutChile],
  ['UY', rules.validateRutUruguay],
  ['PE', rules.validateRuc],
  ['US', rules.validateEin],
])

export function validateTaxId(country?: string | null, number?: string | null): TaxIdResult {
  const text = number?.trim() ?? ''
  if (!text) return createTaxIdResult(ANY_KIND, '', [false, 'Falta el número.'])
  const rule = BY_COUNTRY.get(country?.trim().toUpperCase() ?? '')
  return rule?.(text) ?? createTaxIdResult(ANY_KIND, text, [false, 'Todavía no validamos identificadores de ese país.'])
}

/** Validates a typed tax number. The text may start with the code of another country: "CL: 12.345.678-5". */
export function validateTaxIdEntry(ownCountry: string | null | undefined, entry: string): TaxIdResult {
  const [, named = ownCountry || 'AR', number = entry] = /^\s*([a-z]{2})\s*:\s*(.+)$/is.exec(entry) ?? []
  const country = named.toUpperCase()
  if (BY_COUNTRY.has(country)) return validateTaxId(country, number)
  const plain = number.toUpperCase().replace(/[^A-Z\d]/g, '')
  const fits = plain.length >= 4 && plain.length <= 20
  return createTaxIdResult(ANY_KIND, plain, [fits, 'El identificador fiscal tiene entre 4 y 20 letras o números.'])
}
