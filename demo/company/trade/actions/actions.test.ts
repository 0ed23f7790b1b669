/*
 * Runs the trade actions on sample companies and checks what they leave on the records: invoices
 * from draft to collection, the answers of ARCA, payments linked to bank movements, and orders
 * from placing to payment. `createSample` gives a test its company, and `fields` the values of an
 * invoice, which a test can override. The last group runs refused actions one after another on a
 * single company, and compares the text of all trade records with the one taken beforehand.
 */
import { describe, expect, test } from 'vitest'
import type { Organization } from '../../../accounts.ts'
import { createDemo } from '../../../demo.ts'
import { type Company, companyOf } from '../../company.ts'
import { movementOf } from '../../money/calculations.ts'
import { openCents, owedCentsPerOrder, stockOf, supplierBalance } from '../calculations.ts'
import { cyclicItem } from '../seed/seed.ts'
import type { Invoice, Order } from '../transactions.ts'
import { FINAL_CONSUMER, isBilled } from '../vouchers.ts'
import { discardInvoice, type InvoiceFields, issueInvoice, saveInvoice } from './invoices.ts'
import { cancelOrder, placeOrder, receiveGoods } from './orders.ts'
import { paySupplier, registerPayment, setBillPaidMark, voidPayment } from './payments.ts'
import { moveStock } from './stock.ts'

/**
 * The refused dates further down are the day before and the day after this one, so change them
 * together.
 */
const TODAY = '2026-06-15'

function createSample(id = 'cruz-del-sur') {
  const demo = createDemo({ today: TODAY, pace: 0 })
  return companyOf(demo.organizations.find((one) => one.id === id) as Organization, demo)
}

/**
 * The cast hides a search without a result: undefined is returned, and the test fails where the
 * record is first used.
 */
const first = <Record>(records: Record[], fits: (record: Record) => unknown) => records.find(fits) as Record

/**
 * The default is 100,000 net, 21,000 VAT and 121,000 in total. `rest` is spread last and nothing
 * is recalculated, so a test can pass a total that does not fit. Use multiples of 100 as net
 * amount, so that VAT comes out in whole cents.
 */
function fields({ trade }: Company, netCents = 100_000, rest?: Partial<InvoiceFields>): InvoiceFields {
  const vatCents = netCents * 0.21
  const lines = [
    { product: null, description: 'Flete', quantity: 1, unitCents: netCents, vatBp: 2100, netCents, vatCents },
  ]
  const parties = { issuer: cyclicItem(trade.issuers, 0), customer: trade.customers[0] ?? FINAL_CONSUMER }
  return {
    ...parties,
    currency: 'ARS',
    date: TODAY,
    lines,
    netCents,
    vatCents,
    totalCents: netCents + vatCents,
    ...rest,
  }
}

test('an invoice is drafted, issued with the next number, credited in part and collected', async () => {
  const company = createSample()
  // Read before anything is issued, because the new invoice must get the number after this one.
  const last = company.trade.invoices.findLast((one) => one.issuer.id === 'insumos' && one.type === 1 && one.number)
  const invoice = saveInvoice(company, fields(company, 50_000))
  // Passing the invoice saves over the same draft, which raises its version to 2 and its net
  // amount from 50,000 to 100,000. A draft owes nothing yet, so its open amount is 0.
  saveInvoice(company, fields(company), invoice)
  expect([invoice.version, openCents(invoice)]).toEqual([2, 0])

  // The promise is not awaited at once, because the state `queued` without a number can be seen
  // just until the answer arrives.
  const outcome = issueInvoice(company, invoice)
  expect(invoice).toMatchObject({ state: 'queued', number: null })
  expect(await outcome).toMatchObject({
    state: 'issued',
    number: (last?.number ?? 0) + 1,
    cae: expect.stringMatching(/^\d{14}$/),
  })

  const credit = (netCents: number) => saveInvoice(company, fields(company, netCents, { type: 3, associated: invoice }))
  // A net credit of 60,000 is 72,600 with VAT. A second one would bring the credits to 145,200,
  // above the invoice's 121,000, and it is refused although the first is still waiting for its
  // answer. What stays open is 121,000 - 72,600 = 48,400.
  const credited = issueInvoice(company, credit(60_000))
  expect(() => issueInvoice(company, credit(60_000))).toThrow('supera lo que queda')
  expect([openCents(await credited), openCents(invoice)]).toEqual([0, 48_400])

  // The withheld 400 counts as paid, so 48,000 received closes the 48,400. Without a bank movement
  // the payment goes to the default account and `bankedOn` stays null.
  const payment = registerPayment(company, invoice, { cents: 48_000, withholdings: [{ name: 'IIBB', cents: 400 }] })
  expect([openCents(invoice), payment.account, payment.bankedOn]).toEqual([0, 'galicia', null])
  voidPayment(company, payment)
  expect(openCents(invoice)).toBe(48_400)
  // The payment that was voided stays in the history next to its voiding. Credit notes leave no
  // entry on the invoice they credit.
  expect(invoice.history.map(({ action }) => action).join(' ')).toBe(
    'crear_borrador editar_borrador confirmar_emision autorizar_comprobante registrar_cobro anular_cobro',
  )
})

test('ARCA rejects the last customer, and leaves the one before in review until it is asked again', async () => {
  const company = createSample()
  const issueTo = (index: number) =>
    issueInvoice(
      company,
      saveInvoice(company, fields(company, 100, { customer: cyclicItem(company.trade.customers, index) })),
    )
  // Both are sent before either answer is awaited. The rejected one ends without a number; it can
  // be edited, which makes it a draft again and clears its error, while the doubtful one is issued
  // by asking again.
  const [rejected, doubtful] = await Promise.all([issueTo(-1), issueTo(-2)])
  expect([rejected.state, rejected.number, doubtful.state]).toEqual(['rejected', null, 'review'])
  expect(saveInvoice(company, fields(company), rejected)).toMatchObject({ state: 'draft', error: null })
  expect(await issueInvoice(company, doubtful)).toMatchObject({ state: 'issued', error: null })
})

test("changing an issuer's mode does not change its issued invoices", async () => {
  const company = createSample()
  const { invoices, issuers } = company.trade
  const draft = saveInvoice(company, fields(company))
  // The credit note needs an open invoice of the same issuer, and takes over that invoice's
  // customer, so that its mode is the sole reason for the refusal below.
  const associated = first(invoices, (one) => one.issuer === draft.issuer && one.currency === 'ARS' && openCents(one))
  const note = saveInvoice(company, fields(company, 100, { type: 3, associated, customer: associated.customer }))
  const billed = () => invoices.filter(isBilled).length
  const before = billed()

  // The draft and the note are saved before this switch. The draft takes the issuer's new mode
  // when it is issued, and gets number 1 because that mode counts separately. The note is refused,
  // since the invoice it credits keeps its old mode.
  for (const issuer of issuers) issuer.mode = issuer.mode === 'production' ? 'homologation' : 'production'
  expect(await issueInvoice(company, draft)).toMatchObject({ mode: 'homologation', number: 1 })
  expect(() => issueInvoice(company, note)).toThrow('las dos reales o las dos de prueba')
  // The invoice issued in test mode does not count as billed, and the earlier ones still do.
  expect(billed()).toBe(before)
})

test('a payment uses the credit that the bank reported, and releases it when it is voided', () => {
  const company = createSample()
  // The check on `cents` keeps out null and 0. Without it, a movement of 0 would match an invoice
  // that owes nothing.
  const findInvoiceOwing = (cents: number | null) =>
    company.trade.invoices.find((invoice) => cents && openCents(invoice) === cents)
  const movement = first(company.money.movements, ({ source, cents }) => !source && findInvoiceOwing(cents))
  const invoice = findInvoiceOwing(movement.cents) as Invoice
  // The payment of 100 is linked although the movement has another amount, and it takes the
  // movement's date as `bankedOn`.
  const payment = registerPayment(company, invoice, { cents: 100, movement })
  expect([movementOf(company, payment), payment.bankedOn]).toEqual([movement, movement.date])
  expect(() => registerPayment(company, invoice, { cents: 100, movement })).toThrow('ya está vinculado')
  // The refused second payment must not have been added to the invoice, so the first is still the
  // last in the list.
  expect(invoice.payments.at(-1)).toBe(payment)
  voidPayment(company, payment)
  expect([movement.source, movementOf(company, payment)]).toEqual([null, null])
})

test('an order arrives in two parts and is paid, also in an organization that started empty', () => {
  // The first organization has no suppliers or products of its own, so they are borrowed from the
  // second.
  const [company, { trade: samples }] = [createSample('estudio-ferreyra'), createSample()]
  const { trade } = company
  expect(Object.values(trade).flat()).toEqual([])
  const [supplier, product] = [cyclicItem(samples.suppliers, 0), cyclicItem(samples.products, 0)]
  // The unit price includes VAT: 0.3 × 121,000 is 36,300, of which 30,000 is net and 6,300 VAT.
  const order = placeOrder(company, {
    supplier,
    currency: 'ARS',
    lines: [{ product, description: product.name, quantity: 0.3, unitCents: 121_000 }],
  })
  expect([order.totalCents, order.vatCents, supplierBalance(trade, supplier, 'ARS')]).toEqual([36_300, 6300, 36_300])

  receiveGoods(company, order, { quantities: new Map([[cyclicItem(order.lines, 0), 0.1]]) })
  expect([order.state, order.invoiceNumber, stockOf(trade, product)]).toEqual(['recibida_parcial', null, 0.1])
  // Without quantities, all that is still missing arrives. The stock must be exactly 0.3, although
  // 0.1 + 0.2 in floating point is 0.30000000000000004.
  receiveGoods(company, order)
  expect([order.state, order.receivedOn, stockOf(trade, product, order.warehouse)]).toEqual(['recibida', TODAY, 0.3])

  // Paid and withheld amounts together close the order: 36,000 + 300 = 36,300. The 500 that follow
  // name no order, so they turn the supplier's balance to -500.
  paySupplier(company, { supplier, order, currency: 'ARS', cents: 36_000, withheldCents: 300 })
  paySupplier(company, { supplier, currency: 'ARS', cents: 500 })
  expect([openCents(order), supplierBalance(trade, supplier, 'ARS')]).toEqual([0, -500])
})

describe('a rejected action changes nothing', () => {
  // The cases share this company, which works as long as they change nothing. One that does change
  // a record also makes the cases after it fail.
  const company = createSample()
  const { trade } = company
  const invoice = (state: Invoice['state']) => first(trade.invoices, (one) => one.state === state && !one.incomplete)
  const order = (state: Order['state']) => first(trade.orders, (one) => one.state === state && !one.payments.length)
  const open = first(trade.invoices, (one) => one.company === 'insumos' && one.currency === 'ARS' && openCents(one))
  const [sent, partial] = [order('enviada'), order('recibida_parcial')]
  // One case passes a copy of this supplier with the same id and expects a refusal, so suppliers
  // are told apart by identity.
  const { supplier } = sent
  const [product, main, shop] = [
    cyclicItem(trade.products, 0),
    cyclicItem(trade.warehouses, 0),
    cyclicItem(trade.warehouses, 1),
  ]
  // The quantity is passed on with its sign, so taking out needs a negative number, and
  // `takeOut(1)` is one of the refused cases. In the case with three moves, the last one exceeds
  // the stock of `main`, and the first two must then leave no trace either.
  const takeOut = (quantity: number) => ({ product, warehouse: main, kind: 'salida', quantity }) as const
  const save = (rest: Partial<InvoiceFields>) => () => saveInvoice(company, fields(company, 100, rest))
  // Returns a function, so that the table can hold the call without running it. `prepaid` below
  // calls it at once.
  const orderGoods = (quantity: number, unitCents: number) => () =>
    placeOrder(company, { supplier, currency: 'ARS', lines: [{ product, description: 'Papel', quantity, unitCents }] })
  // An order that is partly paid by a payment on account.
  const [advanced, left] = first([...owedCentsPerOrder(trade)], ([one, cents]) => cents < openCents(one))
  const prepaid = orderGoods(1, 100)()
  paySupplier(company, { ...prepaid, order: prepaid, cents: 1 })

  // Records reference each other, so write each one once, and only its id everywhere else.
  const state = () =>
    Object.values(trade)
      .flat()
      .map((record) => JSON.stringify(record, (key, value) => (key && value?.id ? value.id : value)))
      .join()
  // Taken after `prepaid` and its payment, since those change the records on purpose. The text
  // covers `trade` alone, not money or the journal.
  const before = state()

  test.each<[string, () => unknown]>([
    ['ya se envió a ARCA', () => saveInvoice(company, fields(company), invoice('issued'))],
    ['ya se envió a ARCA', () => issueInvoice(company, invoice('queued'))],
    ['se descartó', () => discardInvoice(company, invoice('cancelled'))],
    [
      'Completá los ítems',
      () =>
        issueInvoice(
          company,
          first(trade.invoices, (one) => one.incomplete),
        ),
    ],
    ['La fecha no es válida', save({ date: '2026-02-30' })],
    ['no puede ser anterior', save({ due: '2026-06-14' })],
    ['importe que no es válido', save({ totalCents: 1.5 })],
    ['tipo de comprobante', save({ type: 4 })],
    ['la moneda de su factura', save({ type: 3, associated: open, customer: FINAL_CONSUMER })],
    [
      'supera el saldo',
      () => registerPayment(company, open, { cents: openCents(open), withholdings: [{ name: '', cents: 1 }] }),
    ],
    ['mayor que cero', () => registerPayment(company, open, { cents: 0 })],
    ['posterior a hoy', () => registerPayment(company, open, { cents: 1, date: '2026-06-16' })],
    ['otra empresa', () => registerPayment(company, open, { cents: 1, account: 'nacion' })],
    [
      'validez fiscal',
      () =>
        registerPayment(
          company,
          first(trade.invoices, (one) => one.issuer.id === 'pruebas'),
          { cents: 1 },
        ),
    ],
    [
      'ya está anulado',
      () =>
        voidPayment(
          company,
          first(trade.payments, (one) => one.voided),
        ),
    ],
    ['La cantidad', orderGoods(Number.NaN, 100)],
    ['importe que no es válido', orderGoods(1, -100)],
    ['Ya se recibió', () => cancelOrder(company, partial)],
    ['tiene pagos', () => cancelOrder(company, prepaid)],
    ['por recibir', () => receiveGoods(company, order('cancelada'))],
    [
      'más de lo que faltaba',
      () => receiveGoods(company, partial, { quantities: new Map(partial.lines.map((line) => [line, line.quantity])) }),
    ],
    [
      'la moneda de la orden',
      () =>
        paySupplier(company, { supplier, order: sent, currency: sent.currency === 'ARS' ? 'USD' : 'ARS', cents: 1 }),
    ],
    ['supera el saldo', () => paySupplier(company, { ...advanced, order: advanced, cents: left, withheldCents: 1 })],
    ['otro proveedor', () => paySupplier(company, { ...sent, supplier: { ...supplier }, order: sent, cents: 1 })],
    [
      'No alcanza el stock',
      () =>
        moveStock(company, [
          { product, warehouse: shop, kind: 'entrada', quantity: 9 },
          takeOut(-stockOf(trade, product, main)),
          takeOut(-1),
        ]),
    ],
    ['La cantidad', () => moveStock(company, [takeOut(1)])],
    ['es un servicio', () => moveStock(company, [{ ...takeOut(-1), product: cyclicItem(trade.products, -1) }])],
    [
      'El banco ya informó',
      () =>
        setBillPaidMark(
          company,
          first(trade.bills, (one) => one.bankedOn),
          false,
        ),
    ],
  ])('%s', (sentence, verb) => {
    expect(verb).toThrow(sentence)
    // Comparing first and expecting true keeps a failure short, where two texts of all the records
    // would be printed otherwise.
    expect(state() === before).toBe(true)
  })
})
