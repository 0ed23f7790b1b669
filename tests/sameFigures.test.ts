// A figure must be the same on every screen and in the assistant's answers.
import { expect, test } from 'vitest'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import type { Proposal } from '#core/api/dataObjects.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import type { Organization } from '#demo/accounts.ts'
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

/**
 * Both tests use this one app and change its data, so neither may assume fresh figures. The date
 * is fixed because some paths depend on it: `meses.5` has to be the current month.
 */
const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
const { call, read } = await signIn(app, 'admin')
/**
 * The company's records as the server holds them. Changing them here is visible in the responses,
 * which lets the tests register payments without a request.
 */
const company = companyOf(demo.organizations[0] as Organization, demo)

/**
 * Returns the cents at the end of a path such as `resumen.saldo_total`. Amounts are units unless their name says cents.
 */
async function fetchCents(address: string, path: string) {
  const steps = path.split('.')
  // `Object` turns null or undefined into an empty object, so a path that does not exist ends in
  // NaN instead of an error. NaN then fails the comparison. Array positions work as steps too:
  // `balances.0` is the first balance.
  const value = steps.reduce<unknown>((inside, step) => Object(inside)[step], await read('GET', address))
  // `resumen.saldo_total` of 19.99 becomes 1999, while `pendingCents` of 1999 stays as it is.
  // Rounding is needed because 19.99 * 100 gives 1998.9999999999998. Responses under `/banks` are
  // taken as cents whatever the name says.
  return Math.round(Number(value) * (/cents|centavos/i.test(path) || address.startsWith('/banks') ? 1 : 100))
}
/**
 * A widget that needs a period is fetched with `fetchCents` directly, since nothing can be added
 * after `/data` here.
 */
const fetchWidgetCents = (id: string, path: string) => fetchCents(`/widgets/${id}/data`, path)

/**
 * Joins the sign and the digits: "-$ 1.234,50" gives -123450. The pattern demands two decimals,
 * because removing the separators yields cents only then. A text without an amount gives NaN.
 */
const parseCents = (text = '') => Number(/(-?)\$\s([\d.]+,\d\d)/.exec(text)?.slice(1).join('').replace(/[.,]/g, ''))

/** Returns the first bold amount of the assistant's answer, in cents. */
async function askForAmount(text: string) {
  // A new conversation for each question keeps earlier answers out of the search below.
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  // Reading the body to its end waits for the reply to finish. Only then is the conversation
  // fetched.
  await (await call('POST', `/conversations/${id}/chat`, { text })).text()
  const { messages } = await read<HistoryPage>('GET', `/conversations/${id}`)
  const said = messages.findLast((row) => row.role === 'assistant')?.content ?? ''
  // Bold text that does not begin with an amount is passed over, so a name in bold before the
  // figure does no harm.
  return parseCents(/\*\*-?\$.*?\*\*/.exec(said)?.[0])
}

const RECEIVABLES = 'cobranzas-clientes-y-proveedores'

/** Each figure is shown in several places. */
const FIGURES: Record<string, () => Array<Promise<unknown>>> = {
  'what customers owe in pesos': () => [
    fetchCents('/invoicing/overview', 'balances.0.pendingCents'),
    fetchCents('/invoicing/aging', 'byCurrency.0.totalPendingCents'),
    fetchWidgetCents(RECEIVABLES, 'cuentas_corrientes.resumen.saldo_total'),
  ],
  'what customers owe in dollars': () => [
    fetchCents('/invoicing/overview', 'balances.1.pendingCents'),
    fetchCents('/invoicing/aging', 'byCurrency.1.totalPendingCents'),
    fetchCents('/current-accounts/workspace?moneda=USD', 'resumen.saldo_total'),
  ],
  'what is overdue': () => [
    fetchWidgetCents(RECEIVABLES, 'cuentas_corrientes.resumen.vencido_total'),
    fetchWidgetCents('cobranzas-lo-que-nos-deben', 'vencido'),
    fetchWidgetCents('vencimientos-cobros-por-vencimiento', 'vencido'),
    askForAmount('¿Quiénes nos deben facturas vencidas?'),
  ],
  'what suppliers are owed': () => [
    read<{ proveedores: Supplier[] }>('GET', '/purchases/proveedores').then(({ proveedores }) =>
      sumOf(proveedores, ({ saldoArsCentavos }) => saldoArsCentavos),
    ),
    fetchCents('/current-accounts/workspace?tipo=proveedores', 'resumen.saldo_total'),
    askForAmount('¿Cuánto les debemos a los proveedores?'),
  ],
  'what is overdue to suppliers': () => [
    fetchCents('/current-accounts/workspace?tipo=proveedores', 'resumen.vencido_total'),
    fetchWidgetCents('vencimientos-compras-a-proveedores-por-vencimiento', 'vencido'),
  ],
  'what is overdue to suppliers or due within a week': () => [
    read<{ puntos: Array<{ valor: number }> }>(
      'GET',
      '/widgets/vencimientos-compras-a-proveedores-por-vencimiento/data',
    ).then(({ puntos }) => Math.round(100 * sumOf(puntos.slice(0, -2), ({ valor }) => valor))),
    read<Proposal[]>('GET', '/proposals').then((proposals) =>
      parseCents(proposals.find(({ clave }) => clave === 'pagos')?.por_que),
    ),
  ],
  "the month's sales": () => [
    fetchWidgetCents('tesoreria-meta', 'valor'),
    fetchWidgetCents('presupuesto-facturacion-en-pesos', 'meses.5.real'),
    askForAmount('¿Cuánto vendimos este mes?'),
  ],
  "the month's goal": () => [
    fetchWidgetCents('tesoreria-meta', 'contra.valor'),
    fetchWidgetCents('presupuesto-facturacion-en-pesos', 'meses.5.presupuesto'),
  ],
  'what the banks hold': () => [
    fetchCents('/banks', 'totales.0.saldoParcial'),
    fetchWidgetCents('tesoreria-caja', 'caja.saldo_inicial'),
    fetchWidgetCents('tesoreria-cuentas', 'total_por_moneda.0.saldo'),
    askForAmount('¿Cuánta plata hay en los bancos?'),
  ],
  'what was sold by card': () => [
    fetchCents('/sales/workspace?periodo=mes_actual', 'resumen.bruto_vendido'),
    fetchCents('/widgets/ventas-ventas-con-tarjeta/data?periodo=mes_actual', 'valor'),
    askForAmount('¿Cuánto vendimos con tarjeta este mes?'),
  ],
  'what the cards kept': () => [
    fetchCents('/settlements/workspace?periodo=mes_anterior', 'resumen.total_descontado'),
    fetchCents('/taxes/workspace?periodo=mes_anterior', 'resumen.por_origen.liquidaciones'),
    fetchCents('/widgets/ventas-comisiones-e-impuestos/data?periodo=mes_anterior', 'valor'),
    askForAmount('¿Cuánto se quedaron las tarjetas el mes pasado?'),
  ],
  'what the promotions cost': () => [
    fetchCents('/promotions/workspace?periodo=mes_anterior', 'resumen.costo_total'),
    askForAmount('¿Cuánto nos costaron las cuotas el mes pasado?'),
  ],
  'which bills are due this week': () => [
    fetchCents('/invoices-workspace', 'monedas.0.por_vencer_7d'),
    askForAmount('¿Qué facturas de servicios vencen esta semana?'),
  ],
  'what the counter sold': () => [
    fetchCents('/pos/turnos', 'turnos.0.totalVendidoCentavos'),
    askForAmount('¿Cuánto vendimos hoy en el mostrador?'),
  ],
  'what the stock is worth': () => [
    fetchCents('/inventory/resumen', 'valorizacion.0.costoCentavos'),
    askForAmount('¿Cómo está el stock?'),
  ],
  "last month's result": () => [
    fetchWidgetCents('resultado-resultado', 'rentabilidad.resumen.resultado_operativo'),
    askForAmount('¿Cómo fue el resultado del mes pasado?'),
  ],
}

/**
 * Small on purpose: the invoices chosen below owe more than this, so they stay open and overdue
 * after the payment.
 */
const PAID_CENTS = 1000

/**
 * Compares the sources of each figure for three choices of company. The choice is stored in the
 * session, so companies must be handled one after another, and only the requests for one figure
 * run together. It ends by choosing null again, and the tests rely on that when they read balances
 * afterwards.
 */
async function compareAll() {
  for (const empresa of [null, 'insumos', 'logistica']) {
    await call('POST', '/auth/company', { empresa })
    for (const [name, fetchFigures] of Object.entries(FIGURES)) {
      // The smaller company has no sales in dollars or installments, and no payments that are overdue or due this week.
      if (empresa === 'logistica' && /dollars|promotions|bills|overdue to/.test(name)) continue
      // The functions in `FIGURES` send new requests at each call, so a second comparison sees the
      // data as changed in between.
      const [first, ...others] = await Promise.all(fetchFigures())
      // Without this check, sources that all return zero would count as agreeing. It also catches
      // NaN.
      expect(first, `${name} in ${empresa}`).toBeGreaterThan(0)
      // The first source is the reference. If it gives 100 and the others 100 and 90, the lists
      // [100, 90] and [100, 100] differ, and the failure shows which source is off.
      expect(others, `${name} in ${empresa}`).toEqual(others.map(() => first))
    }
  }
  await call('POST', '/auth/company', { empresa: null })
}

test('each figure is the same on every screen and in every answer, before and after a payment', async () => {
  await compareAll()
  // Returns the customers' debt as two numbers, pesos first and dollars second, in the order of
  // the loop below.
  const fetchOwed = () =>
    Promise.all([0, 1].map((index) => fetchCents('/invoicing/overview', `balances.${index}.pendingCents`)))
  // Read after `compareAll`, and so under the same choice of company as the last reading.
  const before = await fetchOwed()
  for (const currency of ['ARS', 'USD']) {
    // An overdue invoice is needed so that the payment lowers both the total and the overdue
    // figures. It must owe more than the payment, or it would be settled and drop out of them.
    const overdue = company.trade.invoices.find(
      (one) => one.currency === currency && one.due < demo.today() && openCents(one) > PAID_CENTS,
    )
    registerPayment(company, overdue as Invoice, { cents: PAID_CENTS })
  }
  // The orders are the keys of the map. The first one past its due date supplies the supplier to
  // pay, so the figures owed to suppliers change as well.
  const [late] = [...owedCentsPerOrder(company.trade).keys()].filter(({ due }) => due < demo.today())
  paySupplier(company, { supplier: (late as Order).supplier, currency: 'ARS', cents: PAID_CENTS })
  await compareAll()
  // Each currency must fall by exactly one payment, for example from 500000 to 499000. The payment
  // to the supplier must not touch what customers owe.
  expect(await fetchOwed()).toEqual(before.map((cents) => cents - PAID_CENTS))
})

test("a credit note for a paid invoice reduces the customer's debt and the total debt everywhere", async () => {
  const { invoices } = company.trade
  // Tells whether a single peso invoice of this customer still has more than `cents` open.
  // Customers are compared by identity, which works because the records come from the same company
  // object.
  const isOwedBy = (customer: Invoice['customer'], cents: number) =>
    invoices.some((one) => one.customer === customer && one.currency === 'ARS' && openCents(one) > cents)
  // Looks for a peso invoice that is fully paid, whose customer still owes more than its total on
  // another one. The credit then has a debt to reduce: a note for 100.000 needs another invoice
  // with more than 100.000 open.
  const paid = invoices.findLast(
    (one) => one.payments.length && !openCents(one) && one.currency === 'ARS' && isOwedBy(one.customer, one.totalCents),
  ) as Invoice
  const { id, name } = paid.customer
  // The link opens the customer's public page, which is one of the five sources below, so it has
  // to exist before the first reading.
  const { rutaPublica } = await read<CreatedLink>('POST', '/portal/enlaces', {
    tipo: 'cliente',
    contraparteNombre: name,
    diasVigencia: 1,
  })
  // Reads one customer's balance from the list of accounts, the statement, the customer's record,
  // the public page and the assistant. They are fetched again at each call, so it can serve before
  // and after the note.
  const fetchBalance = () =>
    Promise.all([
      fetchCents(`/current-accounts/workspace?buscar=${paid.customer.taxId}`, 'filas.0.saldo'),
      fetchCents(`/current-accounts/statement?id=${id}`, 'movimientos.0.saldo_acumulado'),
      fetchCents(`/invoicing/customers/${id}`, 'balances.0.pendingCents'),
      fetchCents(`/public${rutaPublica}`, 'portal.saldoArsCentavos'),
      askForAmount(`¿Cuánto nos debe ${name}?`),
    ])
  // Only the first source is kept as the starting point. The others are checked against it after
  // the note.
  const [before = 0] = await fetchBalance()
  await call('POST', `/invoicing/invoices/${paid.id}/note`, { kind: 'credit' })
  // Relies on the request above having put the note at the end of this same array. The lookup must
  // therefore come after it.
  await issueInvoice(company, invoices.at(-1) as Invoice)
  // All five sources must show the old balance less the note, for example 500000 - 120000 =
  // 380000. The invoice itself has nothing open, so the credit has to reduce the customer's other
  // debt.
  expect(await fetchBalance()).toEqual(Array(5).fill(before - paid.totalCents))
  // The totals over all customers have to include the note too, not just this customer's balance.
  await compareAll()
})
