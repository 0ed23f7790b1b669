// A figure must be the same on every screen and in the assistant's answers.
import { expect, test } from 'vitest'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import type { Proposal } from '#core/api/dataObjects.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import type { Organisation } from '#demo/accounts.ts'
import { createDemoApp } from '#demo/app.ts'
import { companyOf } from '#demo/company/company.ts'
import { sumOf } from '#demo/company/sums.ts'
import { issueInvoice } from '#demo/company/trade/actions/invoices.ts'
import { paySupplier, registerPayment } from '#demo/company/trade/actions/payments.ts'
import { openCents, owedCentsPerOrder } from '#demo/company/trade/calculations.ts'
import type { Invoice, Order } from '#demo/company/trade/transactions.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { CreatedLink } from '#workspaces/client-portal/records.ts'
import type { Supplier } from '#workspaces/purchases/records.ts'

const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const { call, read } = await signIn(app, 'admin')
const company = companyOf(demo.organisations[0] as Organisation, demo)

/**
 * Returns the cents at the end of a path such as `resumen.saldo_total`. Amounts are units unless their name says cents.
 */
async function figure(address: string, path: string) {
  const steps = path.split('.')
  const value = steps.reduce<unknown>((inside, step) => Object(inside)[step], await read('GET', address))
  return Math.round(Number(value) * (/cents|centavos/i.test(path) || address.startsWith('/banks') ? 1 : 100))
}
const widget = (id: string, path: string) => figure(`/widgets/${id}/data`, path)

const amountIn = (text = '') => Number(/(-?)\$\s([\d.]+,\d\d)/.exec(text)?.slice(1).join('').replace(/[.,]/g, ''))

/** Returns the first bold amount of the assistant's answer, in cents. */
async function answer(text: string) {
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  await (await call('POST', `/conversations/${id}/chat`, { text })).text()
  const { messages } = await read<HistoryPage>('GET', `/conversations/${id}`)
  const said = messages.findLast((row) => row.role === 'assistant')?.content ?? ''
  return amountIn(/\*\*-?\$.*?\*\*/.exec(said)?.[0])
}

const RECEIVABLES = 'cobranzas-clientes-y-proveedores'

/** Each figure is shown in several places. */
const FIGURES: Record<string, () => Array<Promise<unknown>>> = {
  'what customers owe in pesos': () => [
    figure('/invoicing/overview', 'balances.0.pendingCents'),
    figure('/invoicing/aging', 'byCurrency.0.totalPendingCents'),
    widget(RECEIVABLES, 'cuentas_corrientes.resumen.saldo_total'),
  ],
  'what customers owe in dollars': () => [
    figure('/invoicing/overview', 'balances.1.pendingCents'),
    figure('/invoicing/aging', 'byCurrency.1.totalPendingCents'),
    figure('/current-accounts/workspace?moneda=USD', 'resumen.saldo_total'),
  ],
  'what is overdue': () => [
    widget(RECEIVABLES, 'cuentas_corrientes.resumen.vencido_total'),
    widget('cobranzas-lo-que-nos-deben', 'vencido'),
    widget('vencimientos-cobros-por-vencimiento', 'vencido'),
    answer('¿Quiénes nos deben facturas vencidas?'),
  ],
  'what suppliers are owed': () => [
    read<{ proveedores: Supplier[] }>('GET', '/purchases/proveedores').then(({ proveedores }) =>
      sumOf(proveedores, ({ saldoArsCentavos }) => saldoArsCentavos),
    ),
    figure('/current-accounts/workspace?tipo=proveedores', 'resumen.saldo_total'),
    answer('¿Cuánto les debemos a los proveedores?'),
  ],
  'what is overdue to suppliers': () => [
    figure('/current-accounts/workspace?tipo=proveedores', 'resumen.vencido_total'),
    widget('vencimientos-compras-a-proveedores-por-vencimiento', 'vencido'),
  ],
  'what is overdue to suppliers or due within a week': () => [
    read<{ puntos: Array<{ valor: number }> }>(
      'GET',
      '/widgets/vencimientos-compras-a-proveedores-por-vencimiento/data',
    ).then(({ puntos }) => Math.round(100 * sumOf(puntos.slice(0, -2), ({ valor }) => valor))),
    read<Proposal[]>('GET', '/proposals').then((proposals) =>
      amountIn(proposals.find(({ clave }) => clave === 'pagos')?.por_que),
    ),
  ],
  "the month's sales": () => [
    widget('tesoreria-meta', 'valor'),
    widget('presupuesto-facturacion-en-pesos', 'meses.5.real'),
    answer('¿Cuánto vendimos este mes?'),
  ],
  "the month's goal": () => [
    widget('tesoreria-meta', 'contra.valor'),
    widget('presupuesto-facturacion-en-pesos', 'meses.5.presupuesto'),
  ],
  'what the banks hold': () => [
    figure('/banks', 'totales.0.saldoParcial'),
    widget('tesoreria-caja', 'caja.saldo_inicial'),
    widget('tesoreria-cuentas', 'total_por_moneda.0.saldo'),
    answer('¿Cuánta plata hay en los bancos?'),
  ],
  'what was sold by card': () => [
    figure('/sales/workspace?periodo=mes_actual', 'resumen.bruto_vendido'),
    figure('/widgets/ventas-ventas-con-tarjeta/data?periodo=mes_actual', 'valor'),
    answer('¿Cuánto vendimos con tarjeta este mes?'),
  ],
  'what the cards kept': () => [
    figure('/settlements/workspace?periodo=mes_anterior', 'resumen.total_descontado'),
    figure('/taxes/workspace?periodo=mes_anterior', 'resumen.por_origen.liquidaciones'),
    figure('/widgets/ventas-comisiones-e-impuestos/data?periodo=mes_anterior', 'valor'),
    answer('¿Cuánto se quedaron las tarjetas el mes pasado?'),
  ],
  'what the promotions cost': () => [
    figure('/promotions/workspace?periodo=mes_anterior', 'resumen.costo_total'),
    answer('¿Cuánto nos costaron las cuotas el mes pasado?'),
  ],
  'which bills are due this week': () => [
    figure('/invoices-workspace', 'monedas.0.por_vencer_7d'),
    answer('¿Qué facturas de servicios vencen esta semana?'),
  ],
  'what the counter sold': () => [
    figure('/pos/turnos', 'turnos.0.totalVendidoCentavos'),
    answer('¿Cuánto vendimos hoy en el mostrador?'),
  ],
  'what the stock is worth': () => [
    figure('/inventory/resumen', 'valorizacion.0.costoCentavos'),
    answer('¿Cómo está el stock?'),
  ],
  "last month's result": () => [
    widget('resultado-resultado', 'rentabilidad.resumen.resultado_operativo'),
    answer('¿Cómo fue el resultado del mes pasado?'),
  ],
}

const PAID_CENTS = 1000

async function compareAll() {
  for (const empresa of [null, 'insumos', 'logistica']) {
    await call('POST', '/auth/company', { empresa })
    for (const [name, told] of Object.entries(FIGURES)) {
      // The smaller company has no sales in dollars or instalments, and no payments that are overdue or due this week.
      if (empresa === 'logistica' && /dollars|promotions|bills|overdue to/.test(name)) continue
      const [first, ...others] = await Promise.all(told())
      expect(first, `${name} in ${empresa}`).toBeGreaterThan(0)
      expect(others, `${name} in ${empresa}`).toEqual(others.map(() => first))
    }
  }
  await call('POST', '/auth/company', { empresa: null })
}

test('each figure is the same on every screen and in every answer, before and after a payment', async () => {
  await compareAll()
  const owed = () => Promise.all([0, 1].map((index) => figure('/invoicing/overview', `balances.${index}.pendingCents`)))
  const before = await owed()
  for (const currency of ['ARS', 'USD']) {
    const overdue = company.trade.invoices.find(
      (one) => one.currency === currency && one.due < demo.today() && openCents(one) > PAID_CENTS,
    )
    registerPayment(company, overdue as Invoice, { cents: PAID_CENTS })
  }
  const [late] = [...owedCentsPerOrder(company.trade).keys()].filter(({ due }) => due < demo.today())
  paySupplier(company, { supplier: (late as Order).supplier, currency: 'ARS', cents: PAID_CENTS })
  await compareAll()
  expect(await owed()).toEqual(before.map((cents) => cents - PAID_CENTS))
})

test("a credit note for a paid invoice reduces the customer's debt and the total debt everywhere", async () => {
  const { invoices } = company.trade
  const owes = (customer: Invoice['customer'], cents: number) =>
    invoices.some((one) => one.customer === customer && one.currency === 'ARS' && openCents(one) > cents)
  const paid = invoices.findLast(
    (one) => one.payments.length && !openCents(one) && one.currency === 'ARS' && owes(one.customer, one.totalCents),
  ) as Invoice
  const { id, name } = paid.customer
  const { rutaPublica } = await read<CreatedLink>('POST', '/portal/enlaces', {
    tipo: 'cliente',
    contraparteNombre: name,
    diasVigencia: 1,
  })
  const balance = () =>
    Promise.all([
      figure(`/current-accounts/workspace?buscar=${paid.customer.taxId}`, 'filas.0.saldo'),
      figure(`/current-accounts/statement?id=${id}`, 'movimientos.0.saldo_acumulado'),
      figure(`/invoicing/customers/${id}`, 'balances.0.pendingCents'),
      figure(`/public${rutaPublica}`, 'portal.saldoArsCentavos'),
      answer(`¿Cuánto nos debe ${name}?`),
    ])
  const [before = 0] = await balance()
  await call('POST', `/invoicing/invoices/${paid.id}/note`, { kind: 'credit' })
  await issueInvoice(company, invoices.at(-1) as Invoice)
  expect(await balance()).toEqual(Array(5).fill(before - paid.totalCents))
  await compareAll()
})
