/*
 * Checks the household routes and the month they produce, from the form to the totals. Most cases
 * use euros, a currency in which the sample has no records, so the expected amounts come only from
 * what the test sends. One case reads the sample itself on the first day of a month.
 */
import { expect, test } from 'vitest'
import type { PersonalFinanceWorkspaceData } from '#core/api/personalFinanceRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'

/**
 * The values are chosen for their edge cases: 10,000 cents do not divide evenly by 3, and February
 * has no day 31.
 */
const BICYCLE = {
  kind: 'expense',
  date: '2026-01-31',
  title: 'Bici',
  category: 'Compras',
  paymentMethod: 'credito',
  amountCents: 10_000,
  currency: 'EUR',
}

/**
 * Returns a function that signs in by name, so that several users can share one app within a test.
 */
async function startDemo(today = '2026-06-18') {
  const { app } = await createDemoApp({ pace: 0, today })
  return async (name: string) => {
    const client = await signIn(app, name, '/personal-finance')
    const month = (query = '') => client.read<PersonalFinanceWorkspaceData>('GET', `/workspace?${query}`)
    return { ...client, month }
  }
}

test('a purchase counts with one installment in each month, only for its owner, and is deleted as a whole', async () => {
  const as = await startDemo()
  const { call, month } = await as('admin')
  await call('POST', '/movements', { ...BICYCLE, installmentsTotal: 3 })
  const january = await month('mes=2026-01&moneda=EUR')
  // Each installment is 3333 cents, and the first also takes the cent left over. The savings rate
  // is null because there is no income to divide by.
  expect(january.kpis).toMatchObject({ expenseCents: 3334, balanceCents: -3334, savingsRatePct: null })
  // The forecast starts in the month after the one shown, so it holds installments 2 and 3 and
  // then zeros.
  expect(january.installmentForecast.map(({ totalCents }) => totalCents)).toEqual([3333, 3333, 0, 0, 0, 0])
  const { movements, installmentPlans } = await month('mes=2026-02&moneda=EUR')
  expect(movements).toMatchObject([{ date: '2026-02-28', installmentNumber: 2 }])
  expect(installmentPlans).toMatchObject([{ remainingCents: 3333, lastInstallmentMonth: '2026-03' }])

  const colleague = await as('ventas')
  expect(await colleague.month('mes=2026-01&moneda=EUR')).toMatchObject({ movements: [], canEdit: false })
  // The status is 403 and not 404, because the permission is checked before the id is looked up.
  expect((await colleague.call('DELETE', '/movements/mov-1')).status).toBe(403)
  // The id read in February is that of the whole purchase, so January becomes empty too.
  await call('DELETE', `/movements/${movements[0]?.id}`)
  expect((await month('mes=2026-01&moneda=EUR')).movements).toEqual([])
})

test('a movement needs a date, and has one installment unless it says otherwise', async () => {
  const { read, month } = await (await startDemo())('admin')
  expect(await read('POST', '/movements', { ...BICYCLE, date: '' })).toEqual({ error: 'Falta la fecha.' })
  await read('POST', '/movements', BICYCLE)
  expect((await month('mes=2026-01&moneda=EUR')).movements).toMatchObject([{ installmentsTotal: 1 }])
})

test('a limit of 0 removes the limit, and an account with the same name and currency gets the new balance', async () => {
  const { call, month } = await (await startDemo())('admin')
  await call('PUT', '/budgets', { category: 'Salud', currency: 'EUR', limitCents: 500 })
  await call('PUT', '/budgets', { category: 'Viajes', currency: 'EUR', limitCents: 900 })
  await call('PUT', '/budgets', { category: 'Salud', currency: 'EUR', limitCents: 0 })
  await call('PUT', '/accounts', { name: 'Plazo fijo', kind: 'banco', currency: 'EUR', balanceCents: 700 })
  await call('PUT', '/accounts', { name: 'Plazo fijo', kind: 'banco', currency: 'EUR', balanceCents: -200 })
  const { categories, netWorthByCurrency } = await month('moneda=EUR')
  expect(categories).toMatchObject([{ category: 'Viajes', limitCents: 900, pctUsed: 0 }])
  // The second balance replaces 700, and a negative balance counts as a debt even in a bank
  // account.
  expect(netWorthByCurrency.at(-1)).toEqual({ currency: 'EUR', netCents: -200, assetsCents: 0, debtsCents: 200 })
})

test('even on the first day of a month, the sample has limits that are kept, nearly reached and exceeded, and nothing in the future', async () => {
  const { categories, movements } = await (await (await startDemo('2026-03-01'))('admin')).month()
  // Categories without a limit have null here and drop out. The rest are in order of spending, not
  // of percentage.
  expect(categories.flatMap(({ pctUsed }) => pctUsed ?? [])).toEqual([87, 113, 68, 47])
  // Later installments are left out, since those of earlier purchases may fall on a day still to
  // come.
  expect(movements.filter(({ date, installmentNumber }) => installmentNumber === 1 && date > '2026-03-01')).toEqual([])
})
