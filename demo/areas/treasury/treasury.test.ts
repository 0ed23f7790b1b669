import { expect, test } from 'vitest'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type {
  AccountsPayload,
  AgendaData,
  PayoutStatusSummary,
  SettlementCalendar,
  TimelineData,
  TreasuryProjectionData,
} from '#core/api/treasuryRecords.ts'
import type { WidgetPayload } from '#core/api/widgetRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { sumOf } from '../../company/sums.ts'

type Cash = { caja: TreasuryProjectionData }

async function startDemo(name = 'admin') {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const client = await signIn(app, name)
  const fetchWidget = <Data>(id: string, query = '') =>
    client.read<Data>('GET', `/widgets/tesoreria-${id}/data${query}`)
  const fetchCash = async (query: string) => (await client.read<Cash>('GET', `/treasury/workspace?${query}`)).caja
  return { ...client, fetchWidget, fetchCash }
}

const closeTo = (amount: number | null | undefined) => expect.closeTo(Number(amount), 2)

test('the projection starts with the peso accounts, and has the same totals by day and by week', async () => {
  const { fetchWidget, fetchCash } = await startDemo()
  const { total_por_moneda = [] } = await fetchWidget<AccountsPayload>('cuentas')
  const [days, weeks] = [await fetchCash('horizonte=60'), await fetchCash('horizonte=60&agrupar=semana')]
  expect((await fetchWidget<Cash>('caja')).caja).toEqual(days)
  expect(days.saldo_inicial).toBe(total_por_moneda.find(({ moneda }) => moneda === 'ARS')?.saldo)
  for (const { tramos, saldo_inicial, saldo_final, hasta } of [days, weeks]) {
    const signed = sumOf(
      tramos.flatMap(({ movimientos = [] }) => movimientos),
      ({ tipo, valor }) => Number(valor) * (tipo === 'entrada' ? 1 : -1),
    )
    expect(saldo_final).toEqual(closeTo(Number(saldo_inicial) + signed))
    expect(tramos.at(-1)).toMatchObject({ hasta, saldo: saldo_final })
  }
  expect(weeks.primer_saldo_negativo).toBe('2026-07-30')
  expect(days.tramos.find(({ saldo }) => Number(saldo) < 0)?.desde).toBe('2026-07-30')
  expect((await fetchCash('horizonte=30')).primer_saldo_negativo).toBeNull()
})

test("the projection's income is the open invoices and the next payouts, and a platform has only its own", async () => {
  const { fetchWidget, fetchCash } = await startDemo()
  const sumInflows = ({ tramos }: TreasuryProjectionData, what: string, until = '9999') =>
    sumOf(
      tramos.flatMap(({ movimientos = [] }) => movimientos),
      ({ concepto, fecha, valor }) => (concepto.startsWith(what) && fecha <= until ? Number(valor) : 0),
    )
  const all = await fetchCash('horizonte=90')
  const { items } = (await fetchWidget<{ cronograma: TimelineData }>('cronograma')).cronograma
  const comingDue = items.filter(({ estado }) => estado !== 'vencida')
  expect(sumInflows(all, 'Factura')).toEqual(closeTo(sumOf(comingDue, ({ importe }) => Number(importe))))
  const { proximos } = (await fetchWidget<{ cobros_estado: PayoutStatusSummary }>('estado')).cobros_estado
  expect(sumInflows(all, 'Liquidación', proximos.hasta)).toEqual(closeTo(proximos.monto))
  expect(all.avisos.join()).toContain('vencidos que todavía no cobraste')

  const payway = await fetchCash('horizonte=90&plataforma=PrismaStandard')
  expect(payway).toMatchObject({ entradas: closeTo(sumInflows(all, 'Liquidación · Payway')), salidas: 0 })
})

test('a bill that is marked as paid is no longer overdue, in the agenda and in the projection', async () => {
  const { fetchWidget, fetchCash, read, call } = await startDemo()
  const overdue = async () => [
    (await fetchWidget<AgendaData>('agenda')).resumen.vencido,
    (await fetchCash('')).vencido_sin_pagar.importe,
  ]
  const before = await overdue()
  const late = (await fetchWidget<AgendaData>('agenda')).dias.find(({ estado }) => estado === 'vencida')?.items[0]
  const sections = await read<SectionRecord[]>('GET', '/board')
  const table = sections
    .flatMap(({ widgets }) => widgets)
    .find(({ tipo, fuente }) => tipo === 'tabla' && fuente?.entidad === 'facturas')
  const { filas = [] } = await read<WidgetPayload>('GET', `/widgets/${table?.id}/data?periodo=90d`)
  await call('PUT', '/records/marca', {
    ...filas.find(({ comprobante }) => comprobante === late?.numero)?._ref,
    estado: 'pagada',
  })
  expect(await overdue()).toEqual(before.map((amount) => closeTo(Number(amount) - Number(late?.importe))))
})

test('calendar and status show the same payouts, and one that nobody compared is never called missing', async () => {
  const { fetchWidget } = await startDemo()
  const june = await fetchWidget<SettlementCalendar>('calendario')
  const { proximos, falta_llegar } = (await fetchWidget<{ cobros_estado: PayoutStatusSummary }>('estado')).cobros_estado
  const entries = june.dias.flatMap(({ plataformas }) => plataformas)
  expect(june.total).toEqual(closeTo(sumOf(entries, ({ neto }) => neto ?? 0)))
  expect(entries.some(({ sin_neto }) => sin_neto)).toBe(true)
  const coming = june.dias.filter(({ fecha }) => june.hoy < fecha && fecha <= proximos.hasta)
  expect(proximos.monto).toEqual(closeTo(sumOf(coming, ({ total }) => total ?? 0)))
  expect(new Set(entries.filter(({ codigo }) => codigo === 'Naranja').map(({ estado }) => estado))).toEqual(
    new Set(['sin_cruzar', 'futuro']),
  )
  expect(falta_llegar.plataformas.map(({ nombre }) => nombre)).not.toContain('Naranja X')
  expect(await fetchWidget('calendario', '?mes=2026-07')).toMatchObject({
    mes: '2026-07',
    feriados: [{ fecha: '2026-07-09' }],
  })
})

test('an invalid month, an invalid horizon and a user without access to the banks are rejected', async () => {
  const [admin, seller] = [await startDemo(), await startDemo('ventas')]
  const responses = [
    await admin.call('GET', '/widgets/tesoreria-agenda/data?mes=2026-13'),
    await admin.call('GET', '/treasury/workspace?horizonte=9999'),
    await seller.call('GET', '/treasury/workspace'),
    await seller.call('GET', '/widgets/tesoreria-cuentas/data'),
  ]
  expect(responses.map(({ status }) => status)).toEqual([400, 400, 403, 403])
})
