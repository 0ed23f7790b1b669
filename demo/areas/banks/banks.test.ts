/*
 * Runs the bank routes against a demo with a fixed date and compares the answers with each other,
 * with widgets and with related pages. Every test starts its own demo through startDemo, so a
 * confirmed match or a changed user in one test can't affect the next. The expected values come
 * mostly from a second answer and not from constants, which checks that the views agree on the
 * same movements.
 */
import { expect, test } from 'vitest'
import type { BanksData } from '#core/api/bankRecords.ts'
import type { Download } from '#core/api/commonRecords.ts'
import type { BankMatchList, InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import type { AccountsPayload } from '#core/api/treasuryRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

const MATCHES = '/invoicing/collections/bank-matches'

async function startDemo(name = 'admin') {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const client = await signIn(app, name)
  const fetchReport = (query = '') => client.read<BanksData>('GET', `/banks?${query}`)
  return { ...client, demo, fetchReport }
}

test("the report's amounts match each other, its widget and the treasury", async () => {
  const { fetchReport, read } = await startDemo()
  // The high limit is there to get the movements on one page. With a shorter page, the sum of
  // movimientos below would miss amounts.
  const { totales, cuentas, dias, movimientos, cantidad } = await fetchReport('limite=5000')
  const treasury = await read<AccountsPayload>('GET', '/widgets/tesoreria-cuentas/data')
  // A null saldo means that at least one account in the currency has no balance. The partial
  // balance is still compared below.
  expect(totales.map(({ moneda, saldo }) => [moneda, saldo === null])).toEqual([
    ['ARS', true],
    ['USD', false],
  ])
  for (const { moneda, ingresos, egresos, saldoParcial } of totales) {
    const netAmount = (rows: Array<{ moneda: string; ingresos: number; egresos: number }>) =>
      sumOf(rows, (row) => (row.moneda === moneda ? row.ingresos - row.egresos : 0))
    const moved = sumOf(movimientos, (movimiento) => (movimiento.moneda === moneda ? (movimiento.importe ?? 0) : 0))
    expect([netAmount(cuentas), netAmount(dias), moved]).toEqual(Array(3).fill(ingresos - egresos))
    // The report counts in cents and the treasury widget in units, hence the division by 100.
    expect(Number(saldoParcial) / 100).toBe(treasury.total_por_moneda?.find((one) => one.moneda === moneda)?.saldo)
  }
  // Movements are listed newest first, so the first one with an amount carries the account's
  // current balance. An account without a balance must give null on both sides.
  for (const { cuenta, saldo } of cuentas) {
    expect(
      movimientos.find((movimiento) => movimiento.cuenta === cuenta && movimiento.importe !== null)?.saldo ?? null,
    ).toBe(saldo)
  }
  expect(sumOf(cuentas, (cuenta) => cuenta.movimientos)).toBe(cantidad)
  expect(await read('GET', '/widgets/saldos-banco/data?plataforma=BBVA')).toEqual({
    banco: await fetchReport('banco=BBVA'),
  })
})

test('a bank filter changes the totals, a search only the movements, and the file contains every page', async () => {
  const { fetchReport, read, call } = await startDemo()
  const [all, bank, found] = [
    await fetchReport(),
    await fetchReport('banco=Galicia'),
    await fetchReport('buscar=liquidacion'),
  ]
  // The list of accounts ignores the bank filter; the totals and the charges follow it.
  expect(bank.cuentas.map(({ key, saldo }) => [key, saldo])).toEqual(all.cuentas.map(({ key, saldo }) => [key, saldo]))
  expect(bank.totales[0]?.saldo).toBe(all.cuentas[0]?.saldo)
  expect(bank.impuestos).not.toEqual(all.impuestos)
  expect([found.dias, found.impuestos]).toEqual([all.dias, all.impuestos])
  expect(found.cantidad).toBeLessThan(all.cantidad)
  expect(found.paginas).toBeGreaterThan(1)

  // Page 2 is requested on purpose: the file must still have all matches, plus one line for the
  // headings.
  const { descarga } = await read<Download>('POST', '/banks/export', { buscar: 'liquidacion', banco: '', pagina: 2 })
  const file = await (await call('GET', descarga.replace('/api', ''))).text()
  expect(file.trim().split('\r\n')).toHaveLength(found.cantidad + 1)
})

test('confirming a credit pays its invoice, once', async () => {
  const { read, call } = await startDemo()
  const fetchOwedCents = async () =>
    (await read<InvoicingOverview>('GET', '/invoicing/overview')).balances[0]?.pendingCents ?? 0
  const before = await fetchOwedCents()
  const [first, ...others] = (await read<BankMatchList>('GET', MATCHES)).pending
  const confirm = async () => (await call('POST', `${MATCHES}/${first?.id}/confirm`, {})).status
  // The calls run in order: the first confirmation succeeds, the second gets a conflict, and two
  // other matches stay pending.
  expect([await confirm(), await confirm(), others.length]).toEqual([200, 409, 2])
  expect(before - (await fetchOwedCents())).toBe(first?.amountCents)
  expect(await read('GET', MATCHES)).toMatchObject({ pending: others, recentApplied: [{ id: first?.id }] })
})

test('a user who is limited to some stores gets no bank data, whatever the permissions', async () => {
  const { demo, fetchReport, read, call } = await startDemo('ventas')
  expect((await call('GET', '/banks')).status).toBe(403)
  // This changes the demo's own user record, so the signed-in client gets the new access without
  // signing in again.
  const access = demo.users.find(({ username }) => username === 'ventas@demo.test')?.access ?? {}
  Object.assign(access, { permisos: ['ver_conciliacion', 'ver_facturacion'], comercios: null })
  expect((await fetchReport()).cuentas).not.toEqual([])

  // Only the stores change here, from null (no limit) to a list. The permissions stay, so the
  // empty answers come from the limit alone.
  Object.assign(access, { comercios: ['101', '102', '103', '104', '105'] })
  expect(await fetchReport()).toMatchObject({ cuentas: [], totales: [], movimientos: [], impuestos: [] })
  expect(await read('GET', MATCHES)).toMatchObject({ pending: [] })
  expect(await read('GET', '/widgets/tesoreria-cuentas/data')).toMatchObject({ cuentas: [] })
  expect(await read('GET', '/aliases')).toMatchObject({
    cuentas: [],
    terminales: expect.arrayContaining([expect.anything()]),
  })
})
