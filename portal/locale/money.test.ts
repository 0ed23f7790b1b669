/*
 * Checks that amounts are formatted and parsed by the rules of a region, and that parsing reverses
 * formatting. Each test picks its region through a shared provider, which is reset after every
 * test, so tests without a region run with the default one.
 */
import { afterEach, expect, test } from 'vitest'
import { formatCents, formatCentsForInput, formatMoney, formatMoneyWithSymbol } from './formatNumbers.ts'
import type { Cents } from './money.ts'
import { parseAmount } from './parseAmount.ts'
import { REGIONS, regionByCode, replaceInvalidRegionValues, setRegionProvider } from './regions.ts'

const inRegion = (code: string) => setRegionProvider(() => regionByCode(code))
afterEach(() => setRegionProvider())

test.each([
  ['AR', 1234.5, undefined, '$ 1.234,50'],
  ['AR', -215_480, 'ARS', '-$ 215.480,00'],
  ['AR', 1234.5, 'usd', 'USD 1.234,50'],
  ['AR', 1234.5, 'u$s', 'u$s 1.234,50'],
  ['AR', -0.001, ' ', '$ 0,00'],
  ['AR', Number.NaN, 'ARS', '—'],
  ['US', 1234.5, 'USD', '$1,234.50'],
  ['CL', 15_000, undefined, '$15.000,00'],
])('in the region %s, %d %s is formatted as %s', (region, amount, currency, text) => {
  inRegion(region)
  // Formatted amounts contain no-break spaces, which would not equal the plain spaces of the
  // table.
  expect(formatMoney(amount, currency).replaceAll('\u00a0', ' ')).toBe(text)
})

test("if the browser cannot format with a region's data, the defaults of its country are used", () => {
  const record = (fields: object) => ({ ...regionByCode('CL'), ...fields })
  for (const broken of [
    { locale: 'es_CL' },
    { locale: null },
    { moneda: 'clp' },
    { moneda: null },
    { moneda: 'pesos' },
  ]) {
    setRegionProvider(() => replaceInvalidRegionValues(record(broken)))
    expect(formatMoney(15_000)).toBe('$15.000,00')
  }
})

test('missing cents are not shown as zero, and cents are not accepted as whole units', () => {
  const wage: Cents = 123_456
  expect([formatCents(null), formatCents(wage)]).toEqual(['—', formatMoney(1234.56)])
  // @ts-expect-error It would show a hundredfold wage.
  formatMoney(wage)
})

// One or two digits after the last separator are decimals in either region, so "12.50" is 1250
// cents. Three digits are a group of thousands, so "12.000" is 1,200,000 cents. In "-,5" the
// single decimal is padded to 50.
test.each([
  ['AR', '12.000', 1_200_000],
  ['AR', '12.50', 1250],
  ['AR', '$ 1.234.567,8', 123_456_780],
  ['AR', '1,234.50', 123_450],
  ['AR', '-,5', -50],
  ['AR', '19,99', 1999],
  ['MX', '12,000', 1_200_000],
  ['MX', '12,50', 1250],
])('in the region %s, the text %s means %d cents', (region, text, cents) => {
  inRegion(region)
  expect(parseAmount(text)).toEqual({ cents })
})

// In the default region "," does not separate thousands, so "12,000" fails. "0.500" fails because
// a grouped number cannot start with 0, and twenty nines exceed the safe integers.
test.each([
  '',
  '$',
  'R$ 12,00',
  'US$ 12,00',
  'doce',
  '12,000',
  '0.500',
  '1.23.45',
  '1.2345',
  '12.',
  '1e3',
  '9'.repeat(20),
  '3\t150,00',
  '100\t200\t300',
])('"%s" is rejected with an example of the expected form', (text) =>
  expect(parseAmount(text)).toEqual({ error: expect.stringContaining('12.345,67') }),
)

test.each(REGIONS)('in $codigo, parsing a formatted amount returns the same amount', ({ codigo }) => {
  inRegion(codigo)
  // The values cover an amount below one unit, a round one, and a negative one with several
  // groups.
  for (const cents of [5, 100_000, -98_765_432_109]) {
    expect(parseAmount(formatCentsForInput(cents))).toEqual({ cents })
    expect(parseAmount(formatCents(cents))).toEqual({ cents })
    // These functions take whole units, hence the division by 100. Parsing needs "USD" as well,
    // because only the symbol of the given currency is accepted besides "$".
    for (const dollars of [formatMoney(cents / 100, 'USD'), formatMoneyWithSymbol(cents / 100, 'USD')])
      expect(parseAmount(dollars, undefined, 'USD')).toEqual({ cents })
  }
})

test('an amount in reais is not parsed as dollars', () => {
  inRegion('BR')
  expect(parseAmount('R$ 12,00').cents).toBe(1200)
  expect(parseAmount('R$ 12,00', undefined, 'USD').cents).toBeUndefined()
})
