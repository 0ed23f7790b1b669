// What an accountant checks first must always hold, whatever users did before and in any order.
import { beforeAll, expect, test } from 'vitest'
import type { AccountLedger, FinancialStatements, TrialBalance } from '#core/api/ledgerRecords.ts'
import { addDays, addMonths, monthOf, monthRange } from '#locale/calendar.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { VatBook } from '#workspaces/books/vat/vatBookApi.ts'
import type { Organization } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { companyOf } from '../../company/company.ts'
import { postingsOf } from '../../company/journal/postings.ts'
import { toPesos } from '../../company/money/calculations.ts'
import { createRandomGenerator } from '../../company/random.ts'
import { sumOf } from '../../company/sums.ts'
import { openCents } from '../../company/trade/calculations.ts'

const TODAY = '2026-06-18'
const FIRST_DAY = '2024-06-18'
const STEPS = 90

const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
const { call, read } = await signIn(app, 'admin')
const company = companyOf(demo.organizations[0] as Organization, demo)
const { journal, money, trade } = company
const random = createRandomGenerator('true books')

const ofMainCompany = <Record extends { company: string }>(records: Record[]) =>
  records.filter((record) => record.company === 'insumos')
const ledgerPath = (path: string) => `/ledger${path}${path.includes('?') ? '&' : '?'}sociedad=insumos`
const randomDay = () => addDays(FIRST_DAY, random.between(0, 730))
const post = (desde: string, hasta: string) => call('POST', ledgerPath('/contabilizar-automaticos'), { desde, hasta })

const STEPS_OF_PEOPLE: Array<() => Promise<Response>> = [
  () => {
    const invoice = random.pick(ofMainCompany(trade.invoices).filter((one) => openCents(one) > 1000))
    const method = random.pick(['Cheque', 'Cheque', 'Transferencia', 'Efectivo'])
    const amountCents = Math.ceil(openCents(invoice) / random.between(1, 3))
    return call('POST', `/invoicing/invoices/${invoice.id}/payments`, { date: TODAY, method, amountCents })
  },
  () => {
    const { invoice, id } = random.pick(ofMainCompany(trade.payments).slice(random.pick([-4, -400])))
    return call('DELETE', `/invoicing/invoices/${invoice.id}/payments/${id}`)
  },
  () => {
    const supplierId = random.pick(trade.suppliers).id
    const paid = { supplierId, moneda: 'ARS', medio: 'cheque', montoCentavos: random.between(1, 9) * 100_000 }
    return call('POST', '/purchases/pagos', paid)
  },
  () => call('POST', ledgerPath(`/asientos/${random.pick(ofMainCompany(journal.entries).slice(-600)).id}/anular`)),
  () => call('POST', ledgerPath(`/periodos/${monthOf(randomDay())}/${random.pick(['cerrar', 'reabrir'])}`)),
  () => post(...([randomDay(), randomDay()].sort() as [string, string])),
  () => call('POST', '/jobs', { platform: random.pick(['Galicia', 'BBVA']) }),
]

beforeAll(async () => {
  const done: number[] = []
  for (let left = STEPS; left > 0; left -= 1) done.push((await random.pick(STEPS_OF_PEOPLE)()).status)
  expect(done.filter((status) => status === 200).length).toBeGreaterThan(STEPS / 2)
  expect(done.filter((status) => status >= 500)).toEqual([])
  await call('POST', ledgerPath('/ejercicios/ej-2024-06/solicitar-cierre'))
  const accountant = await signIn(app, 'contador')
  await accountant.call('POST', '/estudio/cambiar', { org_id: 'cruz-del-sur' })
  expect((await accountant.call('POST', ledgerPath('/cierres/cie-1/aprobar'))).status).toBe(200)

  await call('POST', ledgerPath(`/periodos/${monthOf(TODAY)}/reabrir`))
  expect((await post(FIRST_DAY, TODAY)).status).toBe(200)
})

const vatIn = async (book: string, desde: string, hasta: string) =>
  (await read<VatBook>('GET', `/ledger/iva-digital?tipo=${book}&desde=${desde}&hasta=${hasta}`)).totales.ivaCentavos

const fetchPendingIds = async () =>
  (await read<{ pendientes: Array<{ id: string }> }>('GET', ledgerPath('/pendientes'))).pendientes.map(({ id }) => id)

test('every operation is posted once, or waits with a reason', async () => {
  const standing = ofMainCompany(journal.entries).filter(
    ({ kind, state }) => kind === 'automatico' && state === 'contabilizado',
  )
  const tray = await fetchPendingIds()
  const operations = postingsOf(company, 'insumos')
  expect(standing).toHaveLength(operations.filter(({ key }) => !tray.includes(key)).length)
})

test('for any period, the trial balance matches the ledger, and the statements match the trial balance', async () => {
  for (const period of [
    [randomDay(), randomDay()],
    [randomDay(), TODAY],
    ['2024-10-01', '2025-03-31'],
    ['2026-05-01', '2026-05-31'],
  ]) {
    const [desde, hasta] = period.sort()
    const dates = `desde=${desde}&hasta=${hasta}`
    const trial = await read<TrialBalance>('GET', ledgerPath(`/sumas-saldos?${dates}`))
    const balanceOf = (row: TrialBalance['filas'][number]) => row.saldoDeudorCentavos - row.saldoAcreedorCentavos
    for (const row of trial.filas) {
      const account = await read<AccountLedger>('GET', ledgerPath(`/mayor?cuenta=${row.cuentaId}&${dates}`))
      const sign = account.cuenta.naturaleza === 'D' ? 1 : -1
      expect([row.nombre, row.debeCentavos, row.haberCentavos, balanceOf(row)]).toEqual([
        row.nombre,
        account.totalDebeCentavos,
        account.totalHaberCentavos,
        account.saldoFinalCentavos * sign || 0,
      ])
    }
    const { situacionPatrimonial: sheet, resultados } = await read<FinancialStatements>(
      'GET',
      ledgerPath(`/estados-contables?${dates}`),
    )
    const group = (id: string) =>
      trial.filas.find(({ cuentaId }) => cuentaId === `grupo-${id}`) as (typeof trial.filas)[number]
    expect([balanceOf(group('1')), -balanceOf(group('2'))]).toEqual([
      sheet.totalActivoCentavos,
      sheet.totalPasivoCentavos,
    ])
    expect(group('4').haberCentavos - group('4').debeCentavos).toBe(resultados.totalIngresosCentavos)
    expect([trial.cuadra, sheet.cuadra]).toEqual([true, true])
  }
})

test('the VAT books of a posted month have the same VAT as the automatic entries, which is also the basis of the VAT payment', async () => {
  const tray = await fetchPendingIds()
  const open = new Set(
    postingsOf(company, 'insumos').flatMap(({ key, date }) => (tray.includes(key) ? monthOf(date) : [])),
  )
  const entries = ofMainCompany(journal.entries).filter(
    ({ kind, state, source }) => kind === 'automatico' && state === 'contabilizado' && source?.kind !== 'vat',
  )
  const months = [...Map.groupBy(entries, ({ date }) => monthOf(date))].filter(([month]) => !open.has(month))
  expect(months.length).toBeGreaterThan(6)
  for (const [month, posted] of months) {
    const { desde, hasta } = monthRange(month)
    const lines = posted.flatMap((entry) => entry.lines)
    const bookedCents = (id: string) =>
      sumOf(lines, (line) => (line.account.id === id ? line.creditCents - line.debitCents : 0))
    expect([month, await vatIn('ventas', desde, hasta), await vatIn('compras', desde, hasta)]).toEqual([
      month,
      bookedCents('iva-debito'),
      -bookedCents('iva-credito'),
    ])
  }
  const paid = ofMainCompany(money.operations).flatMap((one) => (one.kind === 'vat' ? one : []))
  const lastPaid = monthRange(addMonths(monthOf(paid.at(-1)?.date ?? TODAY), -1))
  expect(await vatIn('ventas', FIRST_DAY, lastPaid.hasta)).toBe(sumOf(paid, ({ debitCents }) => debitCents))
})

test("every payment by check is in the portfolio, and once nothing waits, the books show the portfolio's total", async () => {
  for (const month of journal.closedMonths.get('insumos') ?? [])
    await call('POST', ledgerPath(`/periodos/${month}/reabrir`))
  await post(FIRST_DAY, TODAY)
  const payments = ofMainCompany([...trade.payments, ...trade.supplierPayments]).filter(
    ({ method }) => method === 'cheque',
  )
  const checks = ofMainCompany(trade.checks).filter(({ payment }) => payment)
  expect(new Set(checks.map(({ payment }) => payment))).toEqual(new Set(payments))
  expect(checks).toHaveLength(payments.length)
  const heldCheckCents = (direction: string) =>
    sumOf(checks, ({ payment, cents, ...one }) =>
      one.direction === direction && ['activo', 'pendiente'].includes(one.state) && payment
        ? toPesos(payment, cents ?? 0)
        : 0,
    )
  const bookedCents = (id: string) =>
    sumOf(
      ofMainCompany(journal.entries).flatMap(({ lines, state }) => (state === 'borrador' ? [] : lines)),
      ({ account, debitCents, creditCents }) => (account.id === id ? debitCents - creditCents : 0),
    )
  expect([bookedCents('cheques-en-cartera'), bookedCents('cheques-emitidos')]).toEqual([
    heldCheckCents('recibido'),
    -heldCheckCents('emitido'),
  ])
})
