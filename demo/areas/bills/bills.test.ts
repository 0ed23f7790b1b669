/*
 * Compares the totals of the bills workspace with its own lists, with the widget and with the
 * utilities page. One demo and two signed-in users serve all tests, so a test that changes a bill
 * has to restore it. Only the test that marks a bill as paid does so, and it removes the mark at
 * the end.
 */
import { expect, test } from 'vitest'
import type {
  InvoicesWorkspaceData,
  ReceivedBillDetail,
  ReceivedBillRow,
  UtilityBillList,
  UtilitySummary,
} from '#core/api/billRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const [admin, seller] = [await signIn(app, 'admin'), await signIn(app, 'ventas')]
const bills = (query = '', user = admin) => user.read<InvoicesWorkspaceData>('GET', `/invoices-workspace?${query}`)
const detailOf = ({ platform, ext_id }: ReceivedBillRow) =>
  admin.read<ReceivedBillDetail>('GET', `/invoices-workspace/detail?platform=${platform}&ext_id=${ext_id}`)
/**
 * Totals are in units with decimals, so sums can differ in the last digits and are compared
 * approximately. A missing amount counts as zero.
 */
const closeToTotal = (rows: Array<{ total: number | null }>) => expect.closeTo(sumOf(rows, ({ total }) => total ?? 0))

// Each currency is tested separately, as the workspace shows one active currency at a time.
test.each(['ARS', 'USD'])('tiles, list, groups and agenda have the same totals in %s', async (currency) => {
  const billsWithStatus = async (status: string) => (await bills(`moneda=${currency}&estado=${status}`)).filas
  const data = await bills(`moneda=${currency}`)
  const [unpaid, overdue, soon, paid] = await Promise.all([
    billsWithStatus('impagas'),
    billsWithStatus('vencidas'),
    billsWithStatus('por_vencer'),
    billsWithStatus('pagadas'),
  ])
  // Without this, the comparison of overdue totals could pass on an empty list.
  expect(overdue).not.toEqual([])
  expect(data.monedas.find(({ moneda }) => moneda === currency)).toMatchObject({
    pendiente: closeToTotal(unpaid),
    pendiente_n: unpaid.length,
    vencidas: closeToTotal(overdue),
    por_vencer_7d: closeToTotal(soon),
    pagadas: closeToTotal(paid),
  })
  // Both groupings must cover every unpaid bill, including those without a store.
  for (const groups of [data.por_proveedor, data.por_sucursal]) {
    expect(sumOf(groups, ({ pendiente }) => pendiente ?? 0)).toEqual(closeToTotal(unpaid))
  }
  // The range includes both ends, today and seven days later, to match what 'por_vencer' selects.
  const week = data.agenda?.dias.filter(({ fecha }) => fecha >= '2026-06-18' && fecha <= '2026-06-25') ?? []
  expect(sumOf(week, ({ total }) => total ?? 0)).toEqual(closeToTotal(soon))
})

test('the widget shows the first page, another month changes only the agenda, and unpaid bills are listed in every period', async () => {
  // The agenda is set apart because it is the only part that may differ when another month is
  // requested.
  const { agenda, ...data } = await bills()
  const widget = await admin.read<WidgetPayload>('GET', '/widgets/vencimientos-facturas-recibidas/data')
  expect(widget.facturas).toEqual({ agenda, ...data })
  expect(await bills('mes=2026-03')).toEqual({ ...data, agenda: expect.objectContaining({ mes: '2026-03' }) })
  // Unpaid bills are listed whatever the period, so an early month leaves the pending total as it
  // was.
  expect((await bills('desde=2025-01-01&hasta=2025-01-31')).monedas[0]?.pendiente).toBe(data.monedas[0]?.pendiente)
  // Six is the number of due states, so the first page has to show each of them at least once.
  expect(new Set(data.filas.map(({ estado }) => estado)).size).toBe(6)
  expect((await bills('', seller)).puede_editar_marca).toBe(false)
})

test('a paid bill names its bank debit, unless it was marked by hand', async () => {
  const paid = await Promise.all((await bills('estado=pagadas')).filas.map(detailOf))
  const banked = paid.filter(({ pago_banco }) => pago_banco)
  // The one paid bill without a debit is the one marked by hand.
  expect(paid.length - banked.length).toBe(1)
  expect(banked.map(({ pago_banco }) => pago_banco?.importe)).toEqual(banked.map(({ total }) => total))
})

test('the utilities page has the unpaid bills of its class, and marking one as paid changes every total', async () => {
  const before = await bills('clase=servicio_publico&estado=vencidas')
  const fetchSummary = () => admin.read<UtilitySummary>('GET', '/servicios/resumen')
  // Takes the first overdue bill; the steps below search for it, mark it and then look for it in
  // each view.
  const [late] = before.filas as [ReceivedBillRow]
  expect(await fetchSummary()).toMatchObject({
    total: before.monedas[0]?.pendiente,
    vencidas: { total: closeToTotal(before.filas) },
  })
  // Provider, state and client number together must lead to this bill alone.
  const found = await admin.read<UtilityBillList>(
    'GET',
    `/servicios/facturas?empresa=${late.platform}&estado=vencida&texto=${late.cliente}`,
  )
  expect(found.facturas.map(({ numero }) => numero)).toEqual([late.numero])

  // A null state removes the mark.
  const markBill = (estado: string | null) => admin.call('PUT', '/records/marca', { ext_id: late.ext_id, estado })
  await markBill('pagada')
  // The agenda covers one month, so the request names the month in which the bill is due.
  // Otherwise the bill might not be in it.
  const after = await bills(`clase=servicio_publico&mes=${late.vencimiento?.slice(0, 7)}`)
  // The overdue total must fall by exactly the marked bill, the first of the rows.
  expect(after.monedas[0]?.vencidas).toEqual(closeToTotal(before.filas.slice(1)))
  expect(after.agenda?.dias.flatMap(({ items }) => items).find(({ numero }) => numero === late.numero)?.estado).toBe(
    'pagada',
  )
  expect((await fetchSummary()).total).toBe(after.monedas[0]?.pendiente)
  expect(await detailOf(late)).toMatchObject({ pagada: true, pago_banco: null })
  // Restores the shared demo, and the comparison proves that removing the mark leaves no trace.
  await markBill(null)
  expect(await bills('clase=servicio_publico&estado=vencidas')).toEqual(before)
})

test('a user who may not see invoicing sees no utility bills either', async () => {
  const supplier = await signIn(app, 'proveedor')
  const states = ['resumen', 'empresas', 'facturas'].map(
    async (part) => (await supplier.call('GET', `/servicios/${part}`)).status,
  )
  expect(await Promise.all(states)).toEqual([403, 403, 403])
})
