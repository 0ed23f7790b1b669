/*
 * Signs in to a demo app and checks that the current accounts list and statements agree with each
 * other and with the invoicing and purchases endpoints. Each test calls `office`, which creates a
 * new app with a fixed `today`, so due dates and overdue amounts do not drift with the real
 * calendar. The responses hold amounts in units, so the tests turn them into whole cents before
 * they add or compare.
 */
import { expect, test } from 'vitest'
import type {
  AccountStatement,
  CurrentAccountRow,
  CurrentAccountsWorkspaceData,
} from '#core/api/currentAccountRecords.ts'
import type { AgingReport } from '#core/api/invoicing/collectionRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { PurchaseOrder } from '#workspaces/purchases/records.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'
import { AGE_BUCKETS } from '../../company/trade/calculations.ts'

const today = '2026-06-18'
/**
 * Rounding is needed because 0.29 * 100 gives 28.999999999999996. A missing amount becomes NaN, so
 * it does not pass for a balance of zero.
 */
const cents = (amount = Number.NaN) => Math.round(amount * 100)

async function office(user = 'admin') {
  const client = await signIn((await createDemoApp({ pace: 0, today })).app, user)
  return {
    ...client,
    // The high limit is meant to bring the rows back together, as the tests add up `filas` and
    // compare the sum with totals that do not depend on the page.
    list: (query: string) =>
      client.read<CurrentAccountsWorkspaceData>('GET', `/current-accounts/workspace?limite=999&${query}`),
    statement: ({ tipo, id, moneda }: CurrentAccountRow) =>
      client.read<AccountStatement>('GET', `/current-accounts/statement?${new URLSearchParams({ tipo, id, moneda })}`),
  }
}

test.each(['clientes', 'proveedores'])(
  'totals, aging, rows and statements of %s show the same amount',
  async (tipo) => {
    const { list, statement } = await office()
    for (const moneda of ['ARS', 'USD']) {
      const { resumen, aging, filas, moneda_activa } = await list(`tipo=${tipo}&moneda=${moneda}`)
      expect(moneda_activa).toBe(moneda)
      expect(sumOf(Object.values(aging), cents)).toBe(cents(resumen.saldo_total))
      // A negative balance counts as zero, because the total adds only open debts: balances of 500
      // and -200 give 500, not 300.
      expect(sumOf(filas, ({ saldo }) => Math.max(0, cents(saldo)))).toBe(cents(resumen.saldo_total))
      expect(cents(resumen.vencido_total) + cents(resumen.por_vencer_total)).toBe(cents(resumen.saldo_total))
      // Without an amount in each age bucket, the sums above could agree while some buckets were
      // never tried.
      if (moneda === 'ARS') expect(Math.min(...Object.values(aging))).toBeGreaterThan(0)
      for (const row of filas.slice(0, 8)) {
        const { movimientos, abiertos } = await statement(row)
        // The movements come newest first, so the first running balance must be the balance of the
        // row.
        expect([movimientos[0]?.saldo_acumulado, abiertos.length]).toEqual([row.saldo, row.pendientes])
        expect(sumOf(abiertos, (debt) => cents(debt.saldo))).toBe(Math.max(0, cents(row.saldo)))
      }
    }
  },
)

test('a collection in invoicing settles its invoice here, is listed first, and disappears when it is voided', async () => {
  const { list, statement, call, read } = await office()
  const row = (await list('estado=vencidos')).filas[0] as CurrentAccountRow
  const before = await statement(row)
  const [oldest, ...others] = before.abiertos
  // Paying the whole open amount takes exactly one debt out of `abiertos` and leaves the others
  // unchanged.
  const amountCents = cents(oldest?.saldo)
  const payments = `/invoicing/invoices/${oldest?.id}/payments`
  // With the date of today the collection sorts as the newest movement, which is why it is
  // expected at index 0.
  const { id } = await read<{ id: string }>('POST', payments, { amountCents, date: today, method: 'efectivo' })

  const after = await statement(row)
  expect(after.abiertos).toEqual(others)
  expect(after.movimientos).toHaveLength(before.movimientos.length + 1)
  expect(after.movimientos[0]?.id).toBe(id)
  // The search must also find a tax ID that is typed without its hyphens.
  const [found] = (await list(`buscar=${row.cuit?.replaceAll('-', '')}`)).filas
  expect([cents(found?.saldo), cents(found?.vencido)]).toEqual(
    [row.saldo, row.vencido].map((one) => cents(one) - amountCents),
  )
  // Voiding must restore the whole statement, including the days late and each running balance.
  await call('DELETE', `${payments}/${id}`)
  expect(await statement(row)).toEqual(before)
})

test('a payment on account closes no order, reduces the overdue amount, and leaves the same balance as in purchases', async () => {
  const { list, read, call } = await office()
  const row = (await list('tipo=proveedores&estado=vencidos')).filas[0] as CurrentAccountRow
  // No order is named, so this is a payment on account.
  await call('POST', '/purchases/pagos', { supplierId: row.id, moneda: 'ARS', medio: 'otro', montoCentavos: 100 })

  const { filas } = await list('tipo=proveedores')
  const after = filas.find(({ id }) => id === row.id)
  // The 100 cents must be less than the debt they are set against, or `pendientes` would fall too.
  expect([cents(after?.vencido), after?.pendientes]).toEqual([cents(row.vencido) - 100, row.pendientes])
  const { ordenes } = await read<{ ordenes: PurchaseOrder[] }>('GET', '/purchases/ordenes')
  const own = ordenes.filter(({ supplierId, moneda }) => supplierId === row.id && moneda === 'ARS')
  expect(sumOf(own, ({ saldoCentavos }) => saldoCentavos)).toBe(cents(after?.saldo))
  const { proveedores } = await read<{ proveedores: Array<{ id: string; saldoArsCentavos: number }> }>(
    'GET',
    '/purchases/proveedores',
  )
  for (const { id, saldo } of filas)
    expect(proveedores.find((proveedor) => proveedor.id === id)?.saldoArsCentavos).toBe(cents(saldo))
  // Makes sure that the loop above also compared a supplier with nothing open.
  expect(filas.some(({ pendientes }) => !pendientes)).toBe(true)
})

test('a user who may not edit may not register payments', async () => {
  const { list, statement } = await office('ventas')
  expect((await statement((await list('')).filas[0] as CurrentAccountRow)).puede_registrar).toBe(false)
})

test("the customers' aging is the same as in invoicing, in both currencies", async () => {
  const { list, read } = await office()
  const { byCurrency } = await read<AgingReport>('GET', '/invoicing/aging')
  // Keeps the loop from passing without having compared both currencies.
  expect(byCurrency).toHaveLength(2)
  for (const { currency, buckets } of byCurrency) {
    const { aging } = await list(`moneda=${currency}`)
    // The values are compared by position, so `AGE_BUCKETS` and the keys of `aging` must keep the
    // same order.
    expect(Object.values(aging).map((amount) => cents(amount))).toEqual(AGE_BUCKETS.map((age) => buckets[age]?.cents))
  }
})
