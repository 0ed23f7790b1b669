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

async function start(name = 'admin') {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const client = await signIn(app, name)
  const widget = <Data>(id: string, query = '') => client.read<Data>('GET', `/widgets/tesoreria-${id}/data${query}`)
  const cash = async (query: string) => (await client.read<Cash>('GET', `/treasury/workspace?${query}`)).caja
  return { ...client, widget, cash }
}

const about = (amount: number | null | undefined) => expect.closeTo(Number(amount), 2)

test('the projection starts with the peso accounts, and has the same totals by day and by week', async () => {
  const { widget, cash } = await start()
  const { total_por_moneda = [] } = await widget<AccountsPayload>('cuentas')
  const [days, weeks] = [await cash('horizonte=60'), await cash('horizonte=60&agrupar=semana')]
  expect((await widget<Cash>('caja')).caja).toEqual(days)
  expect(days.saldo_inicial).toBe(total_por_moneda.find(({ moneda }) => moneda === 'ARS')?.saldo)
  for (const { tramos, saldo_inicial, saldo_final, hasta } of [days, weeks]) {
    const signed = sumOf(
      tramos.flatMap(({ movimientos = [] }) => movimientos),
      ({ tipo, valor }) => Number(valor) * (tipo === 'entrada' ? 1 : -1),
    )
    expect(saldo_final).toEqual(about(Number(saldo_inicial) + signed))
    expect(tramos.at(-1)).toMatchObject({ hasta, saldo: saldo_final })
  }
  expect(weeks.primer_saldo_negativo).toBe('2026-07-30')
  expect(days.tramos.find(({ saldo }) => Number(saldo) < 0)?.desde).toBe('2026-07-30')
  expect((await cash('horizonte=30')).primer_saldo_negativo).toBeNull()
})

test("the projection's income is the open invoices and the next payouts, and a platform has only its own", async () => {
  const { widget, cash } = await start()
  const inflow = ({ tramos }: TreasuryProjectionData, what: string, until = '9999') =>
    sumOf(
      tramos.flatMap(({ movimientos = [] }) => movimientos),
      ({ concepto, fecha, valor }) => (concepto.startsWith(what) && fecha <= until ? Number(valor) : 0),
    )
  const all = await cash('horizonte=90')
  const { items } = (await widget<{ cronograma: TimelineData }>('cronograma')).cronograma
  const comingDue = items.filter(({ estado }) => estado !== 'vencida')
  expect(inflow(all, 'Factura')).toEqual(about(sumOf(comingDue, ({ importe }) => Number(importe))))
  const { proximos } = (await widget<{ cobros_estado: PayoutStatusSummary }>('estado')).cobros_estado
  expect(inflow(all, 'Liquidación', proximos.hasta)).toEqual(about(proximos.monto))
  expect(all.avisos.join()).toContain('vencidos que todavía no cobraste')

  const payway = await cash('horizonte=90&plataforma=PrismaStandard')
  expect(payway).toMatchObject({ entradas: about(inflow(all, 'Liquidación · Payway')), salidas: 0 })
})

test('a bill that is marked as paid is no longer overdue, in the agenda and in the projection', async () => {
  const { widget, cash, read, call } = await start()
  const overdue = async () => [
    (await widget<AgendaData>('agenda')).resumen.vencido,
    (await cash('')).vencido_sin_pagar.importe,
  ]
  const before = await overdue()
  const late = (await widget<AgendaData>('agenda')).dias.find(({ estado }) => estado === 'vencida')?.items[0]
  const sections = await read<SectionRecord[]>('GET', '/board')
  const table = sections
    .flatMap(({ widgets }) => widgets)
    .find(({ tipo, fuente }) => tipo === 'tabla' && fuente?.entidad === 'facturas')
  const { filas = [] } = await read<WidgetPayload>('GET', `/widgets/${table?.id}/data?periodo=90d`)
  await call('PUT', '/records/marca', {
    ...filas.find(({ comprobante }) => comprobante === late?.numero)?._ref,
    estado: 'pagada',
  })
  expect(await overdue()).toEqual(before.map((amount) => about(Number(amount) - Number(late?.importe))))
})

test('calendar and status show the same payouts, and one that nobody compared is never called missing', async () => {
  const { widget } = await start()
  const june = await widget<SettlementCalendar>('calendario')
  const { proximos, falta_llegar } = (await widget<{ cobros_estado: PayoutStatusSummary }>('estado')).cobros_estado
  const entries = june.dias.flatMap(({ plataformas }) => plataformas)
  expect(june.total).toEqual(about(sumOf(entries, ({ neto }) => neto ?? 0)))
  expect(entries.some(({ sin_neto }) => sin_neto)).toBe(true)
  const coming = june.dias.filter(({ fecha }) => june.hoy < fecha && fecha <= proximos.hasta)
  expect(proximos.monto).toEqual(about(sumOf(coming, ({ total }) => total ?? 0)))
  expect(new Set(entries.filter(({ codigo }) => codigo === 'Naranja').map(({ estado }) => estado))).toEqual(
    new Set(['sin_cruzar', 'futuro']),
  )
  expect(falta_llegar.plataformas.map(({ nombre }) => nombre)).not.toContain('Naranja X')
  expect(await widget('calendario', '?mes=2026-07')).toMatchObject({
    mes: '2026-07',
    feriados: [{ fecha: '2026-07-09' }],
  })
})

test('an invalid month, an invalid horizon and a user without access to the banks are rejected', async () => {
  const [admin, seller] = [await start(), await start('ventas')]
  const answers = [
    await admin.call('GET', '/widgets/tesoreria-agenda/data?mes=2026-13'),
    await admin.call('GET', '/treasury/workspace?horizonte=9999'),
    await seller.call('GET', '/treasury/workspace'),
    await seller.call('GET', '/widgets/tesoreria-cuentas/data'),
  ]
  expect(answers.map(({ status }) => status)).toEqual([400, 400, 403, 403])
})
