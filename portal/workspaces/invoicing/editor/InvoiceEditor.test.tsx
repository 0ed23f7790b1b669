/*
 * Tests the invoice editor through the whole invoicing page, in a browser and against a fake
 * server. Nearly every test calls `openEditor`, works with visible labels as a user would, and
 * then compares `posted`, the bodies of the requests sent, with what should have been saved.
 * Responses can be functions that run per request, so a test can change the server's answer
 * halfway by changing a variable they read. Sending is asynchronous, so most checks of `posted`
 * poll.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { applyCompanySwitch, resetCachedData } from '#kit/topbar/sessionChanges.ts'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { businessToday } from '#locale/calendar.ts'
import { regionByCode, setRegionProvider } from '#locale/regions.ts'
import { errorResponse, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { InvoicingPage } from '../InvoicingPage.tsx'
import { ITEM, OVERVIEW, SETUP, sampleInvoiceRow, UNISSUED } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingScreen,
} from '../screen.fixture.tsx'

const PRODUCT = { id: 'p', name: 'Bobina', active: true, unitPriceCents: 50_000, vatBp: 2100, taxType: 'taxed' }
/** Only the first product can be sold in pesos. */
const CATALOGUE = [
  PRODUCT,
  { ...PRODUCT, id: 'usd', name: 'Licencia', currency: 'USD' },
  { ...PRODUCT, id: 'old', name: 'Cinta', active: false },
]

beforeEach(() => page.viewport(1300, 1200))

/** Opens the editor for a stored draft with these fields, or for a new invoice. */
async function openEditor(stored?: Partial<Invoice>, responses: Responses = {}) {
  // The later spreads win, so a test can replace both the unissued state and the single item. An
  // empty object still means a stored draft, since only a missing argument opens a new invoice.
  const { invoice } = sampleInvoiceRow('Ana', { ...UNISSUED, items: [ITEM], ...stored })
  // The responses of a test come last and replace these defaults. A PUT answers with the body it
  // received and version 2, as if the server had accepted it unchanged.
  const all = {
    'GET /setup': { ...SETUP, products: CATALOGUE },
    'GET /overview': OVERVIEW,
    'GET /billing-vouchers': { rows: [], total: 0, pages: 0 },
    'GET /customers': { items: [] },
    'GET /invoices/Ana': invoice,
    'PUT /invoices/Ana': ({ body }: RecordedRequest) => ({ ...(body as Invoice), version: 2 }),
    ...responses,
  }
  // The query parameter opens the sheet of the stored invoice, from which «Editar» leads to the
  // editor.
  const screen = await renderInvoicingScreen(
    <InvoicingPage />,
    all,
    stored ? '/facturacion?invoice=Ana' : '/facturacion',
  )
  await findButton(stored ? 'Editar' : 'Nuevo comprobante').click()
  return screen
}

/**
 * The label can match more than one button, so the first is taken.
 */
const save = () => findButton('Guardar y revisar').first().click()

test('catalogue prices exclude VAT, the issuer sets type and point of sale, and a retry keeps its request key', async () => {
  // Every POST fails, so the second save is a true retry of the first.
  const { posted } = await openEditor(undefined, { 'POST /invoices': errorResponse(500, 'Se cayó.') })
  await findButton('Consumidor Final').click()
  await expectVisibleText('Factura B · PV 00003')
  await findButton('Sin IVA').click()
  await page.getByRole('combobox', { name: 'Elegir producto del catálogo' }).click()
  // The dollar product and the inactive one must both be missing from a peso invoice.
  await expect.element(page.getByRole('option', { name: /Licencia|Cinta/ })).not.toBeInTheDocument()
  await page.getByRole('option', { name: 'Bobina' }).click()
  // The catalogue price of 50,000 cents excludes VAT: 500.00 plus 21% is 605.00.
  await expect.element(findLabeledField('Total estimado')).toMatchTextContent('605,00')

  // This typed number must not survive the choice of another issuer, which brings its own point of
  // sale, 9.
  await findLabeledField('Punto de venta').fill('44')
  await chooseOption('Emisor', /Pruebas/)
  await expectVisibleText('Factura C · PV 00009 · Homologación')
  // The point separates thousands and the comma decimals, so "12.000" is sent as 1,200,000 cents
  // and "12,5" percent as 1250 basis points.
  await findLabeledField('Precio unitario').fill('12.000')
  await findLabeledField('Descuento porcentual').fill('12,5')
  await save()
  await expectVisibleText(/^Se cayó\./)
  await save()
  await expect.poll(posted).toHaveLength(2)
  const [first, second] = posted()
  expect(first).toMatchObject({
    issuerId: 'test',
    pointOfSale: 9,
    type: 11,
    paymentCoupon: null,
    requestKey: expect.any(String),
    items: [{ productId: 'p', unitPriceCents: 1_200_000, discountBp: 1250 }],
  })
  expect(first).not.toHaveProperty('customerId')
  // Equality covers the random `requestKey` too, so a retry with a fresh key would fail here.
  expect(second).toEqual(first)
})

test('the user can choose a customer and a product and save without a mouse, and the focus is never lost', async () => {
  await openEditor(undefined, {
    'GET /customers': { items: [sampleInvoiceRow('Ana').invoice.customer] },
    'POST /invoices': errorResponse(500, 'Se cayó.'),
  })
  // A new invoice has no customer yet, so the search field takes the focus by itself.
  await expect.element(findLabeledField('Buscar cliente por nombre o documento')).toHaveFocus()
  await userEvent.keyboard('an{Enter}')
  await expectVisibleText(/^Ana$/)
  await expect.element(findLabeledField('Buscar cliente por nombre o documento')).toHaveFocus()
  await findLabeledField('Descripción').click()
  // After the description, Tab reaches the product search, Enter takes the match for "bob", and
  // the next Tab leads to the quantity.
  await userEvent.keyboard('Flete{Tab}bob{Enter}{Tab}3')
  // Three times 500.00 is 1,500.00, and 21% VAT makes it 1,815.00.
  await expect.element(findLabeledField('Total estimado')).toMatchTextContent('1.815,00')
  // Enter in the quantity field submits the form. The failed save must leave the focus there.
  await userEvent.keyboard('{Enter}')
  await expectVisibleText(/^Se cayó\./)
  await expect.element(findLabeledField('Cantidad')).toHaveFocus()
  await findButton('Agregar ítem').click()
  // The removed row takes its button with it, so the focus has to move to the remaining item.
  await findButton('Quitar concepto').last().click()
  await expect.element(findLabeledField('Descripción')).toHaveFocus()
  await findButton('Nuevo comprobante').click()
  await expectVisibleText('Lo que escribiste en el formulario se va a perder.')
  await clickInDialog('Descartar cambios')
  await findButton('Consumidor Final').click()
  // This button vanishes with its view, and the search field gets the focus instead.
  await findButton('Cambiar').click()
  await expect.element(findLabeledField('Buscar cliente por nombre o documento')).toHaveFocus()
})

test('service period, due dates and payment coupon are saved as typed', async () => {
  const { posted } = await openEditor({})
  await chooseOption('Concepto', /^Servicios$/)
  await page.getByText(/^Segundo vencimiento/).click()
  // Keys are field labels and values are typed in the local format. Dates must arrive as year,
  // month, day, and "1.100" as 110,000 cents. The last two fields are sent nested in
  // `paymentCoupon`.
  const typed = {
    'Vencimiento de pago': '15/07/2026',
    'Servicio desde': '01/05/2026',
    'Servicio hasta': '31/05/2026',
    '2° vencimiento': '01/08/2026',
    'Importe 2° vencimiento': '1.100',
    'N° de cuenta / abonado': '7',
    'Código de pago electrónico': '88',
  }
  for (const [name, text] of Object.entries(typed)) await findLabeledField(name).fill(text)
  await save()
  await expect.poll(posted).toMatchObject([
    {
      concept: 2,
      paymentDue: '2026-07-15',
      serviceFrom: '2026-05-01',
      serviceTo: '2026-05-31',
      secondPaymentDue: '2026-08-01',
      secondDueTotalCents: 110_000,
      paymentCoupon: { serviceAccount: '7', electronicCode: '88' },
    },
  ])
})

test('after a lost response, further changes are saved to the invoice that the first save has created', async () => {
  const { invoice } = sampleInvoiceRow('Ana', { ...UNISSUED, items: [ITEM] })
  // `pop` takes from the end: the first POST fails with 502, and the second returns the created
  // invoice. Both entries are functions because the handler calls what it pops.
  const responses = [() => invoice, errorResponse(502, 'Se cortó.')]
  const { posted } = await openEditor(undefined, { 'POST /invoices': () => responses.pop()?.() })
  await findLabeledField('Descripción').fill('Flete')
  await save()
  await expectVisibleText(/^Se cortó\./)
  await findLabeledField('Observaciones (opcional)').fill('OC 12')
  await save()
  // The second save sends two requests. Its POST learns the id and version of the created invoice,
  // and then the new notes go to that invoice, which makes them the third body.
  await expect.poll(() => posted()[2]).toMatchObject({ id: 'Ana', version: 1, notes: 'OC 12' })
})

test('an invoice that was not saved when the session ended can be resumed without creating a second one', async () => {
  const { invoice } = sampleInvoiceRow('Ana', { ...UNISSUED, items: [ITEM] })
  const first = await openEditor(undefined, { 'POST /invoices': errorResponse(401) })
  await findLabeledField('Descripción').fill('Flete')
  await save()
  await expect.poll(first.posted).toHaveLength(1)
  // Ending the session before unmounting imitates an interruption, not a user who leaves. Clearing
  // the store afterwards lets the page open again in the same test.
  sessionEndStore.set({ kind: 'session', setupRequired: false })
  await first.unmount()
  sessionEndStore.set(null)

  const { posted } = await openEditor(undefined, { 'POST /invoices': invoice })
  // This new invoice is untouched, so leaving it needs no confirmation and leads to the offer to
  // resume.
  await findButton('Descartar y volver').click()
  await findButton('Seguir editándolo').click()
  await expect.element(findLabeledField('Descripción')).toHaveValue('Flete')
  await findButton('Descartar y volver').click()
  // Cancelling must keep the resumed changes in the editor, since they are saved next.
  await clickInDialog('Cancelar')
  await save()
  // The first request repeats the body of the interrupted save, including its request key, so no
  // second invoice arises. The next one updates the invoice that came back.
  await expect.poll(posted).toMatchObject([first.posted()[0], { id: 'Ana', items: [{ description: 'Flete' }] }])
  await findButton('Volver a comprobantes').click()
  await expectVisibleText('Todavía no hay comprobantes')
  // A successful save also ends the offer. `query` returns null for a missing element instead of
  // throwing.
  expect(findButton('Seguir editándolo').query()).toBeNull()
})

test('replacing a newer version needs confirmation, and is impossible once it was sent to ARCA', async () => {
  const { invoice } = sampleInvoiceRow('Ana', { ...UNISSUED, items: [ITEM] })
  // The fake server accepts a PUT only with its current version and answers 409 otherwise. Both
  // handlers read the same `invoice` object, so the `Object.assign` calls below act as changes
  // made elsewhere.
  const { posted } = await openEditor(
    {},
    {
      'GET /invoices/Ana': invoice,
      'PUT /invoices/Ana': ({ body }: RecordedRequest) =>
        (body as Invoice).version === invoice.version ? body : errorResponse(409, `Va por la ${invoice.version}.`)(),
    },
  )
  await findLabeledField('Observaciones (opcional)').fill('OC 12')
  // Once queued, the invoice can no longer be replaced, so the editor reports the new state and
  // offers no confirmation.
  Object.assign(invoice, { version: 2, state: 'queued' })
  await save()
  await expectVisibleText(/pasó a «Pendiente de emisión»/)
  // A rejected invoice can be edited again, so the conflict now leads to a question.
  Object.assign(invoice, { version: 3, state: 'rejected' })
  await save()
  await clickInDialog('Cancelar')
  await expectVisibleText('Va por la 3.')
  await save()
  await clickInDialog('Reemplazar')
  // Three saves send the version the editor started from. Only the confirmed replacement adds a
  // fourth request, with version 3.
  await expect.poll(posted).toMatchObject([1, 1, 1, 3].map((version) => ({ version, notes: 'OC 12' })))
})

test('repeating an invoice creates one with the date of today', async () => {
  const taxes = [{ id: 2, description: 'IIBB', baseCents: 100, amountCents: 3, rateBp: 300 }]
  // These fields must be carried over to the copy. The date, due date, exchange rate, source order
  // and associated invoice set below must not.
  const kept: Partial<Invoice> = { currency: 'USD', taxes }
  const issued = sampleInvoiceRow('Ana', {
    ...kept,
    items: [ITEM],
    date: '2026-05-02',
    paymentDue: '2026-06-01',
    exchangeRate: 1400,
    sourceOrderId: 'ml-1',
    associatedId: 'otra',
  }).invoice
  const customer = { ...issued.customer, id: '7' }
  const { requests, router } = await renderInvoicingScreen(
    <InvoicingPage />,
    {
      'GET /setup': SETUP,
      'GET /invoices/Ana': { ...issued, customer },
      'POST /invoices': { ...issued, id: 'copia' },
    },
    '/facturacion?invoice=Ana',
  )
  // The old rate belongs to the old date, so a new one has to be typed before the copy can be
  // saved.
  await findButton('Repetir').click()
  await findLabeledField('Cotización (pesos por dólar)').fill('1500')
  await save()
  await expect.poll(() => router.state.location.search).toContain('invoice=copia')
  const [sent] = requests.flatMap(({ method, body }) => (method === 'POST' ? [body] : []))
  // `toEqual` fails on any additional defined field, so leaving out `paymentDue`, `sourceOrderId`
  // and `associatedId` proves that they were not copied. The typed rate stays text.
  expect(sent).toEqual({
    issuerId: 'real',
    customer,
    customerId: '7',
    type: 1,
    items: [{ ...ITEM, discountBp: 0 }],
    ...kept,
    date: businessToday(),
    exchangeRate: '1500',
    exchangeRateId: null,
    exchangeRateSource: null,
    secondDueTotalCents: null,
    paymentCoupon: null,
    requestKey: expect.any(String),
  })
})

test('only a note for a credit invoice can void the original', async () => {
  const { posted } = await openEditor({ type: 203 })
  await findLabeledField('Esta nota anula la factura de crédito original').click()
  await save()
  await expect.poll(posted).toMatchObject([{ fceAnnulment: true }])
  await findButton('Editar').click()
  // With an ordinary invoice type the checkbox has no meaning and must disappear, even though it
  // was saved as checked.
  await chooseOption('Tipo de comprobante', 'Factura A')
  await expect.element(findLabeledField('Esta nota anula la factura de crédito original')).not.toBeInTheDocument()
})

test('changing the currency clears all amounts, and changes the stored draft only when saving', async () => {
  const taxes = [{ id: 2, description: 'IIBB', baseCents: 100, amountCents: 3, rateBp: 300 }]
  const { posted } = await openEditor(
    { taxes, secondPaymentDue: '2026-07-01', secondDueTotalCents: 99_000 },
    { 'GET /issuers/real/quotation': { id: 'q', rate: 1450.5, quotationDate: '12/06/2026' } },
  )
  await chooseOption('Moneda', /Dólares/)
  // Cancelling keeps the currency, which is why the same option can be chosen a second time.
  await clickInDialog('Cancelar')
  await chooseOption('Moneda', /Dólares/)
  await clickInDialog('Cambiar moneda')
  await findButton('Usar ARCA').click()
  await expectVisibleText('Cotización oficial de ARCA del 12/06/2026')
  // A quotation holds for one date, so changing the date must empty the rate.
  await findLabeledField('Fecha de emisión').fill('16/06/2026')
  await expect.element(findLabeledField('Cotización (pesos por dólar)')).toHaveValue('')
  await findButton('Usar ARCA').click()
  await findButton('Usar otra cotización').click()
  // The keys go to whatever has the focus, so this also proves that «Usar otra cotización» moved
  // it to the rate. The comma arrives as a point.
  await userEvent.keyboard('1460,25')
  await findLabeledField('El cliente paga en dólares').click()
  await save()
  // The array must match in length, so this is the only save. Version 1 shows that the currency
  // change itself sent nothing.
  await expect.poll(posted).toMatchObject([
    {
      version: 1,
      currency: 'USD',
      items: [{ unitPriceCents: null }],
      taxes: [],
      secondDueTotalCents: null,
      exchangeRate: '1460.25',
      exchangeRateId: null,
      exchangeRateSource: null,
      paysSameCurrency: true,
    },
  ])
})

test('an exchange rate that was typed with a thousands separator shows a warning', async () => {
  setRegionProvider(() => regionByCode('MX'))
  // The provider applies beyond this test, so it has to be restored for the ones that follow.
  onTestFinished(() => setRegionProvider())
  await openEditor({ currency: 'USD' })
  // In this region the comma separates thousands, but the input turns "1,450" into "1.450". The
  // warning depends on checking the text with the comma put back.
  await findLabeledField('Cotización (pesos por dólar)').fill('1,450')
  await expectVisibleText(/^1,450 se toma como 1\.45\./)
})

test('the draft of an order keeps currency and prices, and shows a VAT rate that is not in the list', async () => {
  // 250 basis points are 2.5%, a rate the list does not offer; the select must still show it
  // instead of appearing empty.
  const { posted } = await openEditor({ sourceOrderId: 'ml-1', items: [{ ...ITEM, vatBp: 250 }] })
  await expect.element(page.getByRole('combobox', { name: 'Alícuota de IVA' })).toHaveTextContent('2,5%')
  // No dialog follows here: for an order the currency is refused outright, and the price stays
  // read-only.
  await chooseOption('Moneda', /Dólares/)
  await expectVisibleText('La moneda del documento de origen no se puede cambiar.')
  await expect.element(findLabeledField('Precio unitario')).toHaveAttribute('readonly')
  await findLabeledField('Descripción').fill('Flete')
  await save()
  await expect.poll(posted).toMatchObject([{ items: [{ description: 'Flete', unitPriceCents: 10_000 }] }])
})

test('an invalid field in a collapsed block prevents saving and expands the block', async () => {
  const { posted } = await openEditor({
    taxes: [{ id: 2, description: 'IIBB', baseCents: 100, amountCents: 3, rateBp: null }],
  })
  // The block starts open because the draft has a tax, so this click collapses it and hides the
  // missing rate.
  await page.getByText(/^Otros impuestos y percepciones/).click()
  await save()
  await expectVisibleText(/^Completá la base/)
  await expect.element(findLabeledField('Alícuota (%)')).toHaveFocus()
  // Saving has expanded the block and focused the invalid field, so the keys land there. 3.5% is
  // sent as 350 basis points.
  await userEvent.keyboard('3,5{Enter}')
  await expect.poll(posted).toMatchObject([{ taxes: [{ baseCents: 100, amountCents: 3, rateBp: 350 }] }])
})

test('Enter in the CUIT field looks up the number without saving the invoice', async () => {
  const { posted } = await openEditor({}, { 'POST /customers/lookup': {} })
  await findButton('Buscar por CUIT').click()
  await findLabeledField('CUIT del cliente').fill('30-7000')
  // The first Enter comes when the number is incomplete and must send nothing. After the remaining
  // digits, the second starts the lookup.
  await userEvent.keyboard('{Enter}0000-1{Enter}')
  // A single body proves both points: no lookup of the partial number and no save of the invoice.
  await expect.poll(posted).toEqual([{ cuit: '30-70000000-1' }])
})

test('after a lost response to saving a customer, the customer is looked up instead of created again', async () => {
  const suggested = { name: 'Austral', documentNumber: '30-70000000-1', vatCondition: 1, address: '' }
  // `pop` takes from the end: the first lookup only suggests data, and the second finds the
  // customer stored, as if the failed POST had reached the server.
  const responses = [{ customer: { ...suggested, id: '7', documentType: 80, active: true } }, { suggested }]
  const { posted } = await openEditor(
    {},
    { 'POST /customers/lookup': () => responses.pop(), 'POST /customers': errorResponse(502) },
  )
  await findButton('Buscar por CUIT').click()
  await findLabeledField('CUIT del cliente').fill('30-70000000-1')
  await findButton('Buscar en ARCA').click()
  // Saving now would bill the customer who was chosen before.
  await save()
  await expectVisibleText(/^Este cliente todavía no está en el comprobante/)
  await findButton('Guardar y usar este cliente').click()
  await expectVisibleText(/^Doc\. 30-70000000-1/)
  // The three requests are the lookup, the creation that failed and the second lookup. The attempt
  // to save the invoice sent nothing.
  expect(posted()).toHaveLength(3)
  expect(posted()[1]).toEqual({ ...suggested, documentType: 80, active: true })
  // The lookup view has gone and its container holds the focus, so Tab leads to the first chip.
  await userEvent.keyboard('{Tab}')
  await expect.element(findButton('Cartera')).toHaveFocus()
})

test('leaving a changed invoice always needs confirmation, and leaving an unchanged one never does', async () => {
  const { router, posted } = await openEditor({})
  const notes = findLabeledField('Observaciones (opcional)')
  await notes.fill('OC 12')
  // The navigation is not awaited, because the dialog must be answered while it is pending.
  const waysToLeave = [
    () => findButton('Nuevo comprobante').click(),
    () => page.getByRole('tab', { name: 'Comprobantes' }).click(),
    () => findButton('Descartar y volver').click(),
    () => void router.navigate('/facturacion?invoice=otra'),
  ]
  for (const leave of waysToLeave) {
    await leave()
    await clickInDialog('Cancelar')
    await expect.element(notes).toHaveValue('OC 12')
  }
  // Restoring the original text makes the invoice unchanged again, so no dialog may block the next
  // click.
  await notes.clear()
  await findButton('Descartar y volver').click()
  await findButton('Editar').click()
  await notes.fill('OC 13')
  void router.navigate('/facturacion')
  await clickInDialog('Descartar cambios')
  await expectVisibleText('Todavía no hay comprobantes')
  // Going back must show the sheet of the invoice without another question, since its changes were
  // discarded.
  await router.navigate(-1)
  await expect.element(findButton('Editar')).toBeVisible()
  expect(posted()).toEqual([])
})

test('changes to a stored draft survive a company switch, but are saved only for its own company', async () => {
  // The handler reads this variable on each request, so a new value takes effect with the next
  // load of the setup.
  let { issuers } = SETUP
  const { cache, posted } = await openEditor({}, { 'GET /setup': () => ({ ...SETUP, issuers }) })
  const otherCompany = page.getByText('Este comprobante es de otra empresa. Elegila arriba para guardarlo.')
  cache.setQueryData(['me'], { org: 'cruz', empresa: null })
  await findLabeledField('Descripción').fill('Flete')
  // Without its first issuer, the setup looks like that of a company to which the draft does not
  // belong.
  issuers = SETUP.issuers.slice(1)
  await applyCompanySwitch(cache, 'sur')
  await expect.element(page.getByRole('combobox', { name: 'Emisor' })).toBeDisabled()
  await save()
  await expect.element(otherCompany).toBeVisible()
  issuers = SETUP.issuers
  await applyCompanySwitch(cache, 'norte')
  await expect.element(page.getByRole('combobox', { name: 'Emisor' })).toBeEnabled()
  await expect.element(otherCompany).not.toBeInTheDocument()
  // The attempt under the other company must have sent nothing. The typed description is still
  // there and is saved only after the switch back.
  expect(posted()).toEqual([])
  await save()
  await expect.poll(posted).toMatchObject([{ issuerId: issuers[0]?.id, items: [{ description: 'Flete' }] }])
  await expect.element(findButton('Editar')).toBeVisible()
})

test('discarding the changes to a draft after a company switch opens the list, since its sheet cannot be loaded', async () => {
  let { issuers } = SETUP
  const { cache } = await openEditor({}, { 'GET /setup': () => ({ ...SETUP, issuers }) })
  cache.setQueryData(['me'], { org: 'cruz', empresa: 'norte' })
  await findLabeledField('Descripción').fill('Flete')
  issuers = SETUP.issuers.slice(1)
  await applyCompanySwitch(cache, 'sur')
  await expect.element(page.getByRole('combobox', { name: 'Emisor' })).toBeDisabled()
  // The usual way back is the sheet of the draft, but the selected company cannot load it, so the
  // list opens.
  await findButton('Descartar y volver').click()
  await clickInDialog('Descartar cambios')
  await expectVisibleText('Todavía no hay comprobantes')
})

test('typed values survive a company switch, but are not saved for an issuer of the previous company', async () => {
  // The first setup request is answered at once. The second waits for the promise, which gives the
  // test time to type while the setup is loading.
  const [setups, second] = [[SETUP], Promise.withResolvers<object>()]
  const { cache, requests, posted } = await openEditor(undefined, {
    'GET /setup': () => setups.pop() ?? second.promise,
    'POST /invoices': errorResponse(500),
  })
  await findLabeledField('Descripción').fill('Flete')
  resetCachedData(cache)
  // The typing below must happen during the reload, so the test first waits until the second
  // request is out.
  await expect.poll(() => requests.filter(({ path }) => path.endsWith('/setup'))).toHaveLength(2)
  await findLabeledField('Cantidad').fill('3')
  second.resolve({ ...SETUP, issuers: SETUP.issuers.slice(1) })
  await expect.element(page.getByRole('combobox', { name: 'Emisor' })).toHaveTextContent('Sin emisor')
  await expect.element(findLabeledField('Descripción')).toHaveValue('Flete')
  // The issuer field is now required but empty, so this save is blocked. Only the one after
  // choosing an issuer reaches the server, as the single body shows.
  await save()
  await chooseOption('Emisor', /Prueba/)
  await save()
  await expect.poll(posted).toMatchObject([{ issuerId: 'test' }])
})
