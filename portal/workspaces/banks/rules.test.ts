import { expect, test } from 'vitest'
import { accountShare, sortByBalance, staleDays } from './accounts/accountRules.ts'
import { formatSignedBalance, formatUpdatedAt } from './bankLabels.ts'
import { REPORT, sampleBankAccount, sampleBankMatch, sampleBankMovement } from './banks.fixture.ts'
import { filtersForSameAccount, findInvoiceMatch } from './movements/movementRules.ts'
import { bankPeriodRange, combineBankFilters } from './page/bankFilters.ts'

const SECTION = { filtros: { plataforma: 'Macro', desde: '2026-05-10' }, period: REPORT.periodo, company: 'sur' }

test.each([
  [{}, SECTION, { banco: 'Macro', desde: '2026-05-10', hasta: '2026-05-31', sociedad: 'sur' }],
  [{ banco: '', desde: '', hasta: '' }, SECTION, { sociedad: 'sur' }],
  [{ banco: 'BBVA' }, { filtros: { sociedad: '' }, company: 'sur' }, { banco: 'BBVA' }],
])("the page's filters %j override those of the section and the widget", (pageFilters, context, expected) => {
  expect(combineBankFilters(pageFilters, context)).toEqual(expected)
})

test('a quick period includes today', () => {
  expect(bankPeriodRange('30d', '2026-03-31')).toEqual({ desde: '2026-03-02', hasta: '2026-03-31' })
  expect(bankPeriodRange('month', '2026-04-01')).toEqual({ desde: '2026-04-01', hasta: '2026-04-01' })
})

test("an account's share is calculated within its currency, and accounts without a balance come after overdrafts", () => {
  const accounts = sortByBalance([
    ...[null, 1, -500, 999].map((saldo) => sampleBankAccount(`${saldo}`, saldo)),
    sampleBankAccount('usd', 5, { moneda: 'USD' }),
  ])
  expect(accounts.map((one) => `${one.key} ${accountShare(one, accounts)}`)).toEqual([
    '999 100',
    'usd 100',
    '1 0',
    '-500 0',
    'null 0',
  ])
})

test.each([
  [{ actualizadoEn: '2026-05-02T11:00:01Z', fechaSaldo: '2020-01-01' }, undefined],
  [{ actualizadoEn: '2026-05-02T11:00:00Z' }, 8],
  [{ fechaSaldo: '2026-05-01' }, 8],
  [{}, undefined],
])('the age of an old balance: with %j it is %s days', (stamp, days) => {
  expect(staleDays(stamp, Date.parse('2026-05-10T11:00:00Z'))).toBe(days)
})

test('an update time without a valid time shows only the date, and a signed amount shows the direction', () => {
  expect(formatUpdatedAt({ actualizadoEn: '2026-05-02T00:07' })).toBe('02/05 · 00:07')
  expect(formatUpdatedAt({ actualizadoEn: 'ayer', fechaSaldo: '2026-05-01' })).toBe('01/05/2026')
  const signed = [150, -150, 0, null].map((cents) => formatSignedBalance(cents, 'ARS').replace(/\s/, ' '))
  expect(signed).toEqual(['+$ 1,50', '-$ 1,50', '$ 0,00', 'Sin importe'])
})

test.each([
  [
    'the one with the same description, if two match',
    sampleBankMovement('Transferencia de Beto', 150_000),
    ['Ana', 'Beto'],
    'Beto',
  ],
  ['one with another description', sampleBankMovement('TRF 0012', 150_000), ['Ciro'], 'Ciro'],
  ['none that describes another movement', sampleBankMovement('Transferencia de Beto', 150_000), ['Ana'], undefined],
  ['none in another currency', sampleBankMovement('TRF', 150_000, { moneda: 'USD' }), ['Ciro'], undefined],
  ['none on another day', sampleBankMovement('TRF', 150_000, { fecha: '2026-05-03' }), ['Ciro'], undefined],
  ['none for a debit', sampleBankMovement('TRF', -150_000), ['Ciro'], undefined],
])('the suggested match of a movement: %s', (_, credit, customers, expected) => {
  const pending = customers.map((name) => sampleBankMatch(name))
  expect(findInvoiceMatch(credit, pending, REPORT.movimientos)?.id).toBe(expected)
})

test("the filters for a movement contain its company's account, or at least its bank", () => {
  const sameNameAccount = sampleBankAccount('9', 0, { cuenta: 'Cuenta 1', empresa: 'Norte' })
  const filtersOf = (more: object) =>
    filtersForSameAccount(sampleBankMovement('', 1, more), { ...REPORT, cuentas: [...REPORT.cuentas, sameNameAccount] })
  expect(filtersOf({ empresa: 'Norte' })).toEqual({ banco: 'Galicia', cuenta: '9', moneda: 'ARS' })
  expect(filtersOf({ banco: 'Banco Macro' })).toEqual({ banco: 'Macro', cuenta: '', moneda: 'ARS' })
})
