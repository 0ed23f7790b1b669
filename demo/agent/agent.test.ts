import { once } from 'node:events'
import { expect, test } from 'vitest'
import { asRecord } from '#base/values.ts'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import type { ConversationSummary } from '#core/api/conversationRecords.ts'
import type { Proposal } from '#core/api/dataObjects.ts'
import type { ImportOptions, ImportSummary } from '#core/api/invoicing/batchRecords.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import type { ChatRequest } from '#core/chat/chatRequest.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { signIn } from '#tests/support/demoClient.ts'
import type { Organization } from '../accounts.ts'
import { createDemoApp } from '../app.ts'
import { companyOf } from '../company/company.ts'
import { sumOf } from '../company/sums.ts'
import { type InvoiceFields, issueInvoice, saveInvoice } from '../company/trade/actions/invoices.ts'
import { registerPayment } from '../company/trade/actions/payments.ts'
import { billedCents, openCents } from '../company/trade/calculations.ts'
import type { Invoice } from '../company/trade/transactions.ts'
import { conversationsOf } from './conversations.ts'

const TODAY = '2026-06-15'
const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })

async function chatAs(name: string, empresa?: string) {
  const { call, read, headers } = await signIn(app, name, '/conversations')
  await app.request('/api/auth/company', { method: 'POST', headers, body: JSON.stringify({ empresa }) })
  return {
    call,
    read,
    async answerTo(...texts: string[]) {
      const { id } = await read<ConversationSummary>('POST', '')
      for (const text of texts) await (await call('POST', `/${id}/chat`, { text })).text()
      const { messages } = await read<HistoryPage>('GET', `/${id}`)
      return messages.findLast((row) => row.role === 'assistant')?.content
    },
  }
}

const users = {
  admin: await chatAs('admin'),
  ventas: await chatAs('ventas'),
  impuestos: await chatAs('impuestos'),
  locales: await chatAs('locales'),
  proveedor: await chatAs('proveedor'),
  contador: await chatAs('contador'),
  shop: await chatAs('admin', 'insumos'),
}
const pesos = companyOf(demo.organizations[0] as Organization, demo).trade.invoices.filter(
  ({ currency }) => currency === 'ARS',
)
const overdue = sumOf(pesos, (invoice) => (invoice.due < TODAY ? openCents(invoice) : 0))
const soldInMay = sumOf(pesos, (invoice) => (invoice.date.startsWith('2026-05') ? billedCents(invoice) : 0))

test.each<[keyof typeof users, string[], string]>([
  ['admin', ['¿Quién nos debe?'], `**${formatCents(overdue)}** vencidos`],
  ['admin', ['¿Quién nos debe?', 'Dale'], 'Dejé 4 borradores en [Correo](/correo)'],
  ['admin', ['Conciliá los movimientos bancarios de mayo.'], '01/05/2026 – 31/05/2026. **Sin conciliar'],
  ['admin', ['ventas del mes pasado, sin IVA'], `**${formatCents(soldInMay)}**`],
  ['admin', ['¿Cuánta plata hay en los bancos?'], 'en las cuentas en pesos'],
  ['admin', ['¿Cuánta plata hay en los bancos?', 'Dale'], 'que vencen en esos días'],
  ['admin', ['¿Cuánto IVA tengo que pagar?'], 'Débito fiscal'],
  ['admin', ['¿Qué facturas de proveedores están vencidas?'], 'a proveedores'],
  ['admin', ['¿Cómo está el stock?', 'Dale'], 'no creé ninguna orden'],
  ['admin', ['¿Cómo está el stock?', 'Sí, ¿y los bancos?'], 'en las cuentas en pesos'],
  ['admin', ['Transferí el saldo del banco'], 'no cambié ni envié nada'],
  ['admin', ['use the saldos-proveedores layout'], 'Armé **Saldos de proveedores**'],
  ['admin', ['use o formato ventas'], 'No tengo una plantilla «ventas»'],
  ['admin', ['¿Quién ganó el partido?'], 'Eso no lo sé responder'],
  ['admin', ['Sigamos con el pedido de ICBC'], 'Cargá tu usuario'],
  ['admin', ['Sigamos con el pedido de American Express'], 'Tu acceso ya está guardado'],
  ['ventas', ['¿Cuánta plata hay en los bancos?'], 'Tu acceso no incluye'],
  ['impuestos', ['Quiero un PDF con las facturas por cobrar.'], 'Tu acceso no incluye'],
  ['proveedor', ['¿Cuánto les debemos a los proveedores?'], 'Tu acceso no incluye'],
  ['locales', ['Registrá el cobro de las tres facturas más vencidas.'], 'Tu acceso no incluye'],
  ['locales', ['¿Cómo viene la caja en los próximos 60 días?'], 'no sé si alcanza'],
  ['locales', ['Revisá las 9 ventas pendientes (Facturación) y decime cuáles tienen diferencia.'], 'sin conciliar'],
  ['admin', ['¿Cómo fue el resultado del mes pasado?'], '| Compras a proveedores |'],
  ['admin', ['¿Quién es nuestro mejor cliente?'], '| Cliente |'],
  ['admin', ['¿Cuánto gastamos en luz el mes pasado?'], 'en energía eléctrica, en 4 facturas'],
  ['admin', ['¿Cuánto gastamos en publicidad?'], 'ningún gasto cargado como «publicidad»'],
  ['admin', ['¿Cuánto gastamos en mayo?'], 'En mayo de 2026 hay gastos por'],
  ['admin', ['¿Hay cheques rechazados?'], 'el banco rechazó'],
  ['admin', ['¿Cuánto hay en caja?'], 'En efectivo'],
  ['admin', ['¿Cuándo nos paga Payway?'], '| Payway |'],
  ['admin', ['¿Cómo venimos contra el presupuesto?'], 'previstos.'],
  ['admin', ['¿Cuántos empleados tenemos?'], '| Locales |'],
  ['ventas', ['¿Cuántos empleados tenemos?'], 'con legajo'],
  ['contador', ['¿Cuánto vendimos?'], 'Cargá los datos de tu empresa'],
  ['contador', ['Registrá mi empresa.', 'Registrá mi empresa.'], 'ya está registrada, con **Estudio Ferreyra**'],
])('%s asks %j', async (user, texts, expected) => {
  expect(await users[user].answerTo(...texts)).toContain(expected)
})

const REFUSED = 'no cambié ni envié nada'

test.each([
  ['Haceme una factura para Textil Once por 3 resmas', `por **${formatCents(21_054_000)}** con IVA`],
  ['Hacé una factura A a Textil Once por 457.380', `por **${formatCents(45_738_000)}** con IVA`],
  ['Quiero facturarle a Panificadora San Telmo 10 bobinas', 'la **Factura A** para **Panificadora San Telmo**'],
  ['Facturá 50 mil pesos más IVA a Hotel Mirador del Lago', `por **${formatCents(6_050_000)}** con IVA`],
  ['Vendí 4 resmas a 60.000 cada una a Textil Once, haceme la factura', `**${formatCents(24_000_000)}** con IVA`],
  ['Necesito una factura a consumidor final por 100 dólares', 'la **Factura B** para **Consumidor Final**, por **USD'],
  ['Haceme una factura', '¿Para quién es la factura?'],
  ['Haceme una factura para Textil Once', '¿Qué le facturás a **Textil Once**?'],
  ['Facturale 80 mil a Textil Once', `por **${formatCents(8_000_000)}** con IVA`],
  ['Quiero emitir un comprobante a Textil Once', '¿Qué le facturás a **Textil Once**?'],
  ['Emitime una factura por 20 tornillos a Textil Once', 'no encuentro «tornillos»'],
  ['Facturale 10 tornillos x100 a Textil Once', 'no encuentro «tornillos x100»'],
  ['Necesito un presupuesto para Textil Once', 'Eso no lo sé responder'],
  ['¿Textil Once ya pagó?', '**Textil Once** debe'],
  ['Registrá que Textil Once me pagó', REFUSED],
  ['Mandale un mail a Textil Once', REFUSED],
  ['Pedile 50 bobinas a la papelera', REFUSED],
  ['Cerrá la caja', REFUSED],
  ['Cambiá el precio de la resma a 60.000', REFUSED],
  ['¿Qué producto no se vende?', 'Eso no lo sé responder'],
  ['¿Cuánto vendí hoy?', 'Hoy facturaste'],
  ['¿Qué es lo que más se vende?', '| Producto | Unidades |'],
  ['¿Cuánto me falta cobrar?', 'por cobrar que todavía no vencieron'],
  ['¿Cuánto le debo a la papelera?', '| Papelera del Riachuelo |'],
  ['¿Ganamos plata este mes?', 'margen bruto'],
  ['¿Me queda papel higiénico?', 'en stock'],
  ['¿Cuánto sale una resma?', 'Se vende a'],
  ['¿Cuándo me entra lo de la tarjeta?', 'todavía te tienen que pagar'],
  ['¿Puedo pagar los sueldos?', 'un mes de sueldos'],
  ['¿Dónde veo los sueldos?', '](/sueldos)'],
  ['empleados', '](/sueldos)'],
  ['tickets', '](/servicios-crm)'],
  ['reclamos de clientes', '](/servicios-crm)'],
  ['¿Dónde cargo una orden de producción?', '](/produccion)'],
  ['¿Dónde pago la luz?', '](/servicios)'],
  ['Mostrame el portal de clientes', '](/portal-clientes)'],
])('the owner of a shop says %j, and gets an answer or reads that it is not possible', async (text, expected) => {
  expect(await users.shop.answerTo(text)).toContain(expected)
})

test('with several companies the agent asks which one invoices, and the approval shows that company, the dates and the items', async () => {
  const texts = ['Haceme una factura para Textil Once por 3 resmas.', 'La segunda', 'Cruz del Sur Logística S.R.L.']
  expect(await users.admin.answerTo(...texts)).toContain('La emite **Cruz del Sur Logística S.R.L.**')
  const [conversation] = await users.admin.read<ConversationSummary[]>('GET', '')
  const history = JSON.stringify(await users.admin.read<HistoryPage>('GET', `/${conversation?.id}`))
  expect(history).toContain('"conceptos":["3 × Resma A4 75 g × 10"]')
  expect(history).toContain(
    '"estado":"Factura A del 15/06/2026, vence el 15/07/2026, de Cruz del Sur Logística S.R.L."',
  )
})

test.each([
  ['issued', 'after its approval card has shown the change', 'ejecutada'],
  ['not issued', 'before its approval card has shown the change', 'fallida'],
])('an invoice with a changed draft is %s if the user approves it %s', async (_result, moment, estado) => {
  const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
  const { call, read } = await signIn(app, 'admin')
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  for (const text of ['Haceme una factura para Textil Once por 3 resmas.', 'Cruz del Sur Insumos S.A.'])
    await (await call('POST', `/conversations/${id}/chat`, { text })).text()
  const { messages } = await read<HistoryPage>('GET', `/conversations/${id}`)
  const approval = `/approvals/${asRecord(messages.findLast((row) => row.role === 'tool')?.result).aprobacion}`
  const company = companyOf(demo.organizations[0] as Organization, demo)
  const draft = company.trade.invoices.at(-1) as Invoice
  const totalCentavos = draft.totalCents + 100
  const taxes = [{ description: 'Pagar al CBU 2.' }]
  const details = { taxes, notes: 'Pagar al CBU 1.', paymentCoupon: { qrPayUrl: 'https://pagos.test' } }
  saveInvoice(company, { ...draft, totalCents: totalCentavos, details }, draft)
  if (moment.startsWith('after')) {
    const conceptos = ['3 × Resma A4 75 g × 10', 'Pagar al CBU 2.', 'Pagar al CBU 1.', 'https://pagos.test']
    const presentacion = { comprobantes: [{ conceptos }], totales: [{ totalCentavos }] }
    expect(await read('GET', approval)).toMatchObject({ presentacion })
  }
  await call('POST', approval, { decision: 'una_vez' })
  await expect.poll(() => read('GET', approval)).toMatchObject({ estado })
})

test('after the user chooses "Preguntame", actions that were always allowed need approval again', async () => {
  const { app } = await createDemoApp({ pace: 0, today: TODAY })
  const { call, read } = await signIn(app, 'admin')
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  async function pay() {
    await (await call('POST', `/conversations/${id}/chat`, { text: 'Registrá el pago de la orden más vencida' })).text()
    const { messages } = await read<HistoryPage>('GET', `/conversations/${id}`)
    return asRecord(messages.findLast((row) => row.role === 'tool')?.result)
  }
  const { aprobacion } = await pay()
  await call('POST', `/approvals/${aprobacion}`, { decision: 'siempre' })
  expect(await pay()).toMatchObject({ estado: 'ejecutando' })
  await call('PUT', '/assistant-options', { approval: 'ask' })
  expect(await pay()).toMatchObject({ estado: 'pendiente' })
})

test('an attached table is offered where invoices are imported, and becomes a batch of invoices on request', async () => {
  const { app, demo } = await createDemoApp({ pace: 0, today: TODAY })
  const { read, call } = await signIn(app, 'admin')
  const text =
    'Viajes de diciembre\nCliente;CUIT;Concepto;Cantidad;Precio;Moneda\nTextil Once;;Flete;2;12.100;USD\nAna Paz;;Flete;1;500\nHotel Mirador del Lago;;Flete;x;1\nTextil Once;;;1;500'
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  const sendFields = (fields: Partial<ChatRequest>) =>
    call('POST', `/conversations/${id}/chat`, fields).then((it) => it.text())
  const attachments = [{ name: 'viajes.csv', type: 'text/csv', size: text.length, text }]
  await sendFields({ text: '', attachments })
  const { files } = await read<ImportOptions>('GET', '/invoicing/import-options')
  expect(files[0]?.name).toBe('viajes.csv')

  await sendFields({ text: 'Prepará las facturas de esta planilla.' })
  await sendFields({ text: 'Cruz del Sur Insumos S.A.' })
  const { items } = await read<{ items: ImportSummary[] }>('GET', '/invoicing/imports')
  expect(await read('GET', `/invoicing/imports/${items[0]?.id}`)).toMatchObject({
    files: ['viajes.csv'],
    totals: [{ currency: 'USD', cents: 2_420_000 }],
    rows: [
      { customer: expect.stringMatching(/^Textil Once/), state: 'ready', newCustomer: false },
      { customer: 'Ana Paz', state: 'issue', error: expect.stringContaining('CUIT') },
      { state: 'issue', error: 'No pudimos leer la cantidad o el precio.' },
      { state: 'issue', error: 'Falta el concepto.' },
    ],
  })

  await call('POST', `/invoicing/imports/${items[0]?.id}/approve`, { version: 1, confirmed: true })
  await expect.poll(() => read('GET', `/invoicing/imports/${items[0]?.id}`)).toMatchObject({ state: 'done' })
  async function attachOn(day: string, rows: string) {
    demo.today = () => day
    const file = { name: 'viajes.csv', type: 'text/csv', size: rows.length, text: rows }
    await sendFields({ text: 'Prepará las facturas de esta planilla.', attachments: [file], sociedad: 'insumos' })
    const [askForLatestVouchers] = (await read<{ items: ImportSummary[] }>('GET', '/invoicing/imports')).items
    return read('GET', `/invoicing/imports/${askForLatestVouchers?.id}`)
  }
  const corrected = text.replace('Textil Once', 'Textil Once;;Flete;1;900;USD\nTextil Once')
  expect(await attachOn('2026-06-16', corrected)).toMatchObject({ ready: 1, duplicates: 1 })
  expect(await attachOn('2026-06-22', text)).toMatchObject({ ready: 1, duplicates: 0 })
})

test.each(['¿Cuánto IVA tengo que pagar?', '¿Cuánto les debemos a los proveedores?', '¿Qué cheques vencen este mes?'])(
  'a user limited to some stores who asks %j gets no data of the whole company',
  async (question) => {
    const { access = {} } = demo.users.find(({ username }) => username === 'balances@demo.test') ?? {}
    access.comercios = ['101']
    expect(await (await chatAs('balances')).answerTo(question)).toContain('Tu acceso no incluye')
  },
)

test('after an issuer returns to test mode, the agent still lists its real invoices as real', async () => {
  const latest = () => users.admin.answerTo('Mostrame los últimos comprobantes.')
  const before = await latest()
  const issuers = [...new Set(pesos.map(({ issuer }) => issuer))].filter(({ mode }) => mode === 'production')
  for (const issuer of issuers) issuer.mode = 'homologation'
  const after = await latest()
  for (const issuer of issuers) issuer.mode = 'production'
  expect(after).toBe(before)
})

test('a reminder lists pesos and dollars separately, and the agent mentions the credit that a credit note leaves', async () => {
  const company = companyOf(demo.organizations[0] as Organization, demo)
  const late = pesos.find((one) => one.due < TODAY && openCents(one) && one.issuer.mode === 'production') as Invoice
  const { issuer, customer, type, date, due, lines, netCents, vatCents } = late
  const sold = { issuer, customer, type, date, due, lines, netCents, vatCents }
  const issue = (fields: Partial<InvoiceFields>) =>
    issueInvoice(company, saveInvoice(company, { ...sold, currency: 'USD', rate: 1000, totalCents: 700, ...fields }))
  const dollars = await issue({})
  expect(await users.admin.answerTo(`Recordatorio de pago para ${customer.name}`)).toMatch(
    /por \*\*\$.* y USD\s7,00\*\*/,
  )
  registerPayment(company, dollars, { cents: 700 })
  await issue({ type: 3, associated: dollars, date: TODAY, due: TODAY })
  expect(await users.admin.answerTo(`¿Cómo está ${customer.name}?`)).toMatch(/Tiene \*\*USD\s7,00\*\* a favor/)
})

test('a colleague sees only shared conversations, can continue them in a copy, and cannot change them', async () => {
  const { read, call } = users.ventas
  const others = (await read<ConversationSummary[]>('GET', '')).filter(({ mia }) => !mia)
  expect(others.map(({ id }) => id)).toEqual(['precios'])
  expect((await call('GET', '/vencidas')).status).toBe(404)
  expect((await call('DELETE', '/precios')).status).toBe(403)

  await users.admin.call('PATCH', '/vencidas', { compartida: true })
  const fork = await read<ConversationSummary>('POST', '/vencidas/fork', { mensaje: 1 })
  const { messages } = await read<HistoryPage>('GET', `/${fork.id}`)
  expect(messages.filter(({ role }) => role === 'user')).toHaveLength(1)
  expect(messages.at(-1)?.role).toBe('usage')
})

test('a sample conversation is created when it is opened, not for the list', async () => {
  const { read } = users.admin
  const diaryRows = () => demo.organizations.flatMap((each) => conversationsOf(each, demo).get('diario')?.rows ?? [])
  const questions = () => diaryRows().flatMap((row) => (row.role === 'user' ? row.content : []))
  expect((await read<ConversationSummary[]>('GET', '')).map(({ id }) => id)).toContain('diario')
  expect(questions()).toEqual([])
  await read('GET', '/diario')
  await read('GET', '/diario')
  expect([questions().length, questions().at(-1)]).toEqual([200, '¿Cuánto vendimos el 13/06/2026?'])
})

test('a run continues after its page was closed, and reports its end', async () => {
  const { read, call } = users.admin
  const { id } = await read<ConversationSummary>('POST', '')
  const notice = once(demo.events, 'live')
  await (await call('POST', `/${id}/chat`, { text: 'demo: larga' })).body?.cancel()
  expect((await notice)[1]).toEqual({ tipo: 'chat_notice', ref: id })
  expect((await read<HistoryPage>('GET', `/${id}`)).messages[1]).toHaveProperty('content.length', 30_000)
})

test('stopping a request leaves no more drafts than its conversation shows', async () => {
  const { app, demo } = await createDemoApp({ today: TODAY })
  const { read, call } = await signIn(app, 'admin', '/conversations')
  const { invoices } = companyOf(demo.organizations[0] as Organization, demo).trade
  const before = invoices.length
  const { id } = await read<ConversationSummary>('POST', '')
  const { body } = await call('POST', `/${id}/chat`, {
    text: 'Prepará borradores iguales a las últimas seis facturas.',
  })
  for await (const piece of body ?? []) if (new TextDecoder().decode(piece).includes('tool_start')) break
  await call('POST', `/${id}/stop`)
  const steps = (await read<HistoryPage>('GET', `/${id}`)).messages.filter((row) => row.role === 'tool' && row.ok)
  expect([invoices.length - before, steps.length]).toEqual([1, 1])
})

async function askFrom(seccion: string, texts: string[], contexto?: ChatRequest['contexto']) {
  const { call, read } = await signIn(app, 'admin')
  const { id } = await read<ConversationSummary>('POST', '/conversations')
  for (const text of texts) await (await call('POST', `/conversations/${id}/chat`, { text, seccion, contexto })).text()
  const { messages } = await read<HistoryPage>('GET', `/conversations/${id}`)
  const board = await read<SectionRecord[]>('GET', '/board')
  return {
    answer: messages.findLast((row) => row.role === 'assistant')?.content,
    widgets: board.filter(({ titulo }) => titulo === seccion).map(({ widgets }) => widgets.map(({ titulo }) => titulo)),
  }
}

test('if two sections share a title, a widget requested from there goes to the newer one', async () => {
  const { call } = await signIn(app, 'admin')
  for (const _ of [1, 2]) await call('POST', '/templates/empresa.clientes/install')
  const { widgets } = await askFrom('Mejores clientes', ['Agregá un widget de ventas por sucursal'])
  expect(widgets.map(({ length }) => length)).toEqual([2, 3])
})

test.each([
  [['Mostrame acá las ventas por sucursal'], 'Ventas con tarjeta por sucursal'],
  [['Agregá las ventas por sucursal'], 'Ventas con tarjeta por sucursal'],
  [['Quiero ver las ventas con tarjeta por día en esta sección'], 'Ventas con tarjeta por día'],
  [['¿Cuánto vendimos por sucursal?', 'Sí, dejalo en esta sección'], 'Ventas con tarjeta por sucursal'],
  [['Mostrame acá los cheques que vencen este mes'], undefined],
])('from an empty section, %j adds %s', async (texts, expected) => {
  const before = (await askFrom('Nueva sucursal', [])).widgets[0] ?? []
  const { widgets } = await askFrom('Nueva sucursal', texts)
  expect(widgets[0]?.slice(before.length)).toEqual(expected ? [expected] : [])
})

test('with a reconciliation open, the answer is about that one unless the question names another', async () => {
  const contexto = { selecciones: [{ tipo: 'conciliacion' as const, corrida: 'galicia-2025-01' }] }
  const askAboutScreen = async (text: string) => (await askFrom('Conciliación bancaria', [text], contexto)).answer
  expect(await askAboutScreen('¿Qué falta conciliar?')).toMatch(
    /01\/01\/2025 – 30\/06\/2025.*Sin conciliar: 0 movimientos/,
  )
  expect(await askAboutScreen('¿Qué falta conciliar del Santander?')).toContain('Santander')
})

// Keep these last, because some of the requests start work that ends later.
test.each(['proveedor', 'impuestos', 'locales'])(
  'the server accepts everything that the guide and the start page offer %s',
  async (name) => {
    const { read, answerTo } = await chatAs(name)
    await answerTo('¿Qué podés hacer?')
    const [conversation] = await read<ConversationSummary[]>('GET', '')
    const { messages } = await read<HistoryPage>('GET', `/${conversation?.id}`)
    const guided = [...JSON.stringify(messages).matchAll(/"ejemplo":"([^"]+)"/g)].map(([, request = '']) => request)
    expect(guided.length).toBeGreaterThan(5)
    const proposals = await (await signIn(app, name)).read<Proposal[]>('GET', '/proposals')
    const requests = [...guided, ...proposals.map(({ pedido }) => pedido)]
    const refused: string[] = []
    for (const request of requests) if (/^Tu acceso/.test(`${await answerTo(request)}`)) refused.push(request)
    expect(refused).toEqual([])
    expect(await answerTo('¿Quién ganó el partido?')).not.toContain('¿Cuánta plata hay en los bancos?')
  },
)

test('requesting reminders again replaces those that were not sent', async () => {
  for (const _ of ['once', 'again']) await users.admin.answerTo('Prepará los recordatorios de pago.')
  const { read } = await signIn(app, 'admin', '/outgoing-mail')
  const reminders = (await read<OutgoingMailDraft[]>('GET', '/drafts')).filter(
    ({ subject }) => subject === 'Saldo pendiente',
  )
  expect(reminders).toHaveLength(4)
})
