// Screens expect a record in each of their states, whatever the date and the company's size.
import { describe, expect, test } from 'vitest'
import { addDays } from '#locale/calendar.ts'
import type { Organization } from '../../../accounts.ts'
import { createDemo } from '../../../demo.ts'
import { companyOf } from '../../company.ts'
import { findAgeBucket, isBelowMinimum, isBillPaid, openCents } from '../calculations.ts'

test.each([
  [0, 'vigente'],
  [1, '1_30'],
  [30, '1_30'],
  [31, '31_60'],
  [90, '61_90'],
  [91, 'mas_90'],
])('a debt that is %i days late is in the age bucket %s', (days, bucket) => {
  expect(findAgeBucket(addDays('2026-06-15', -days), '2026-06-15')).toBe(bucket)
})

describe.each<[id: string, today: string, large?: boolean]>([
  ['cruz-del-sur', '2026-06-01'],
  ['cruz-del-sur', '2026-03-31'],
  ['cruz-del-sur', '2027-01-17'],
  ['los-tilos', '2026-12-27'],
  ['cruz-del-sur', '2026-06-18', true],
])('the records of %s on %s', (id, today, large) => {
  const demo = createDemo({ today, large })
  const organization = demo.organizations.find((one) => one.id === id) as Organization
  const { trade } = companyOf(organization, demo)
  const { invoices, orders, bills, checks, payments, supplierPayments, stockMoves } = trade
  const countKinds = <Record>(records: Record[], kindOf: (record: Record) => unknown) =>
    new Set(records.map(kindOf)).size

  test('every state and every age bucket has a record', () => {
    const ages = (records: typeof invoices | typeof orders, currency: string) =>
      new Set(
        records.flatMap((record) =>
          record.currency === currency && openCents(record) ? findAgeBucket(record.due, today) : [],
        ),
      ).size
    expect([ages(invoices, 'ARS'), ages(invoices, 'USD'), ages(orders, 'ARS')]).toEqual([5, 5, 5])
    expect(
      [invoices, orders, checks].map((records) => countKinds<{ state: string }>(records, ({ state }) => state)),
    ).toEqual([7, 5, 4])
    expect(countKinds(stockMoves, ({ kind }) => kind)).toBe(5)
    expect(
      countKinds(
        bills.filter((bill) => !isBillPaid(bill)),
        ({ due }) => due?.localeCompare(today),
      ),
    ).toBe(4)
    expect(checks.filter(({ state, due }) => state === 'activo' && due && due < today)).toHaveLength(2)
    expect(trade.products.some((product) => isBelowMinimum(trade, product))).toBe(true)
    expect(trade.suppliers.some((one) => !orders.some((order) => order.supplier === one && openCents(order)))).toBe(
      true,
    )
  })

  test('no record is in the future, older than the record it refers to, or of an unknown company', () => {
    const records = [...invoices, ...orders, ...bills, ...checks, ...payments, ...supplierPayments]
    const wrong = [
      ...records.filter(
        (record) => !(record.date <= today) || ('bankedOn' in record && (record.bankedOn ?? '') > today),
      ),
      ...records.filter(({ company }) => !organization.companies.some((one) => one.id === company)),
      ...[...invoices, ...orders].filter((record) => record.payments.some(({ date }) => date < record.date)),
      ...stockMoves.filter(({ date }) => date > today),
    ]
    expect(wrong.map((record) => record.id)).toEqual([])
  })

  test('no warehouse ever has a negative stock', () => {
    const shelves = Map.groupBy(stockMoves, ({ product, warehouse }) => `${product.sku} ${warehouse.id}`)
    const overdrawn = [...shelves].filter(
      ([, moves]) => moves.reduce((held, { quantity }) => (held < 0 ? held : held + quantity), 0) < 0,
    )
    expect(overdrawn.map(([shelf]) => shelf)).toEqual([])
  })
})
