/*
 * Checks how typed amounts and quantities are parsed, how lines and whole invoices are totalled,
 * and which voucher type is suggested. Many cases sit at an edge, such as half a cent, the largest
 * exact integer or a missing rate. Money is in cents, rates and discounts in basis points, and
 * parsed quantities in millionths.
 */
import { expect, test } from 'vitest'
import type { InvoiceItem } from '#core/api/invoicing/invoiceRecords.ts'
import { centsToText, parseMoneyCents, parseQuantityMicros } from './amounts.ts'
import { computeInvoiceTotals } from './totals.ts'
import { defaultVoucherType } from './vouchers.ts'

/**
 * `unitPriceCents` can stay null, because the price reaches `computeInvoiceTotals` as text in a
 * separate argument.
 */
const item = (fields: Partial<InvoiceItem> = {}): InvoiceItem => ({
  description: 'Resma',
  quantity: '1',
  unitPriceCents: null,
  taxType: 'taxed',
  vatBp: 2100,
  ...fields,
})

test('typed amounts are parsed in all usual formats, but not if they are negative', () => {
  // A point before three digits separates thousands, so "12.000" is 1200000 cents, but "12,345" is
  // rejected. The minus sign alone rules out "-0".
  const typed = ['12,5', ' 7 ', '0', '1.234,56', '12.000', '-3', '-0', '12,345', '5.', '', null]
  expect(typed.map(parseMoneyCents)).toEqual([1250, 700, 0, 123_456, 1_200_000, ...Array(6).fill(null)])
  expect([5, -123_456, Number.MAX_SAFE_INTEGER, null].map(centsToText)).toEqual([
    '0.05',
    '-1234.56',
    '90071992547409.91',
    '',
  ])
})

test('a quantity must be above zero and has no thousands separator', () => {
  // Unlike in an amount, the point in "1.500" is a decimal separator, which gives one and a half.
  const typed = ['0,5', 2, '1.500', '0.000000', '1234567890', '0.1234567', '', undefined]
  expect(typed.map(parseQuantityMicros)).toEqual([500_000n, 2_000_000n, 1_500_000n, ...Array(5).fill(null)])
})

// Each row has the item fields, the typed price, the expected net and VAT, and a voucher letter
// that defaults to A. For the discount of 1250, 1000 cents become 875, and 21% of that is 183.75,
// rounded to 184.
test.each<[string, Partial<InvoiceItem>, string, number | null, number | null, string?]>([
  ['VAT on top', {}, '100.00', 10_000, 2100],
  ['VAT included', { priceIncludesVat: true, vatBp: 1050 }, '100.00', 9050, 950],
  ['half a cent rounds up', { quantity: '0.5' }, '0.01', 1, 0],
  ['VAT of the line, not of the unit', { quantity: '3' }, '33.33', 9999, 2100],
  ['discount before VAT', { discountBp: 1250 }, '10.00', 875, 184],
  ['discount above the price', { discountBp: 12_000 }, '10.00', 0, 0],
  ['no VAT on a Factura C', { vatBp: null, priceIncludesVat: true }, '10.00', 1000, 0, 'C'],
  ['too large for floating point', { quantity: '0.999999', vatBp: 0 }, '90071992547409.91', 9_007_190_247_541_736, 0],
  ['no VAT rate', { vatBp: null }, '10.00', null, null],
  ['no price', {}, '', null, null],
  ['too large with its VAT', {}, '90071992547409.91', null, null],
])('the totals of a line: %s', (_, fields, price, netCents, vatCents, letter = 'A') => {
  const line = { netCents, vatCents, totalCents: netCents === null ? null : netCents + Number(vatCents) }
  expect(computeInvoiceTotals([item(fields)], [price], [], letter)).toMatchObject({
    ...line,
    lines: [line],
    incomplete: netCents === null,
  })
})

test('an invoice adds up its lines by tax treatment and rate, and adds the valid amounts of other taxes', () => {
  const items = [item({ vatBp: 1050 }), item(), item(), item({ taxType: 'exempt' }), item({ taxType: 'untaxed' })]
  // The two lines of 3 cents show that VAT is rounded for each line: 0.63 becomes 1 twice, so 2 in
  // total, whereas 21% of 6 cents would round to 1.
  const prices = ['100', '0.03', '0.03', '40', '5']
  expect(computeInvoiceTotals(items, prices, ['3,50', '', 'tres'], 'A')).toMatchObject({
    netCents: 10_006,
    vatCents: 1052,
    exemptCents: 4000,
    untaxedCents: 500,
    taxCents: 350,
    totalCents: 15_908,
    vatGroups: [
      { bp: 2100, baseCents: 6, amountCents: 2 },
      { bp: 1050, baseCents: 10_000, amountCents: 1050 },
    ],
  })
  // One missing price makes the total unknown, but the exempt sum remains.
  expect(computeInvoiceTotals(items, prices.with(0, ''), [], 'A')).toMatchObject({
    totalCents: null,
    exemptCents: 4000,
  })
  expect(computeInvoiceTotals([], [], [], 'A')).toMatchObject({ incomplete: true, totalCents: null })
})

test('the voucher type follows from the tax conditions of issuer and customer', () => {
  const types = [1, 6, 16, 5, undefined].map((customer) => defaultVoucherType('registered', customer))
  expect(types).toEqual([1, 1, 1, 6, 6])
  expect(defaultVoucherType('monotax', 1)).toBe(11)
})
