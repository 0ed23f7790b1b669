import { expect, test } from 'vitest'
import { MACHINE, PAPER, SOAP } from '../counter.fixture.ts'
import { shelfOf } from './shelf.ts'
import { afterSale, BLANK_TICKET, type PaymentRow, saleOf, totalsOf, typedQuantity, withProduct } from './ticket.ts'

const lines = withProduct([], SOAP)
const rows = (...amounts: Array<number | null>) =>
  amounts.map((amount, key): PaymentRow => ({ key, medio: key ? 'efectivo' : 'debito', amount }))

test.each([
  ['no amount pays the whole with the first method', rows(null, null), null, [['debito', 120_000]], -120_000],
  [
    'change is over every row',
    rows(50_000, 100_000),
    null,
    [
      ['debito', 50_000],
      ['efectivo', 100_000],
    ],
    30_000,
  ],
  ['an empty row is left out', rows(null, 100_000), 20_000, [['efectivo', 100_000]], 0],
  ['a discount above the subtotal leaves nothing to pay', rows(null), 500_000, [], 0],
])('%s', (_, payments, discount, paid, change) => {
  const ticket = { ...BLANK_TICKET, lines, payments, discount }
  const sale = saleOf(ticket, 't1')
  expect(sale.pagos.map(({ medio, montoCentavos }) => [medio, montoCentavos])).toEqual(paid)
  expect([sale.descuentoCentavos, totalsOf(ticket).change]).toEqual([discount ?? 0, change])
})

test('a typed quantity is at least 1', () => {
  expect(['12', '1,5', '0,5', '', 'abc', '-3'].map(typedQuantity)).toEqual([12, 1.5, 1, 1, 1, 1])
})

test('what was scanned during a charge stays for the next customer', () => {
  const left = afterSale({ ...BLANK_TICKET, discount: 5, lines: withProduct(withProduct(lines, SOAP), PAPER) }, lines)
  expect(left).toMatchObject({
    discount: null,
    lines: [
      { sku: 'JAB-1', cantidad: 1 },
      { sku: 'PAP-1', precioUnitarioCentavos: 0 },
    ],
  })
})

test.each([
  ['7790001', 'Papel', [SOAP]],
  [' pap', '', [PAPER]],
  ['779', '', [SOAP, MACHINE]],
  ['779', 'Papel', []],
])('Enter on "%s" in the category "%s"', (text, category, meant) => {
  expect(shelfOf([SOAP, PAPER, MACHINE]).meant(text, category)).toEqual(meant)
})
