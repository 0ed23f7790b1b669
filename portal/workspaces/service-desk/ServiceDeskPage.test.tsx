/*
 * Browser tests of the service desk page against a fake server. The helper open renders the page
 * with default responses and permissions, and a test replaces only what matters to it. The tests
 * then find fields, tabs and buttons by their accessible names and check what is shown or sent.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { ServiceDeskPage } from './ServiceDeskPage.tsx'

/**
 * Part of the label is enough, so "Meses" finds "Meses de promo (ej. 6)".
 */
const input = (name: string) => page.getByRole('textbox', { name, exact: false })
/**
 * The last match is taken because a text may occur more than once, and a locator with several
 * matches would make the assertion fail.
 */
const expectVisible = (text: string | RegExp) => expect.element(page.getByText(text).last()).toBeVisible()

/**
 * All three tickets are past their SLA, but only the one in "en_curso" is open, so the expected
 * overdue count is 1.
 */
const tickets = ['en_curso', 'resuelto', 'cerrado'].map((estado, numero) => ({
  id: estado,
  numero,
  estado,
  prioridad: 'alta',
  slaVencido: true,
}))

/**
 * The given responses are spread last, so they replace the default for the same method and path.
 */
const open = (responses = {}, permissions = ['ver_facturacion', 'editar_datos']) =>
  openWithPermissions(<ServiceDeskPage />, permissions, {
    'GET /api/servicios-crm/tickets': { tickets },
    'GET /api/servicios-crm/planes': {
      planes: [{ id: 'p1', nombre: 'Triple', precioMensualCentavos: 100_000, moneda: 'USD' }],
    },
    'GET /api/servicios-crm/suscripciones': { suscripciones: [] },
    'GET /api/servicios-crm/churn': { alertas: [] },
    ...responses,
  })

test('without permission no data is requested', async () => {
  const { requests } = await open({}, [])
  await expectVisible('Pedile a un administrador acceso a facturación y servicios.')
  // Only requests for this page's data are ruled out; others may still happen.
  expect(requests.filter(({ path }) => path.includes('servicios-crm'))).toEqual([])
})

// Each case pairs the permissions with the buttons expected in the tab panel, in page order.
// "Resolver" is expected once, although there are three tickets.
test.for([
  [['ver_facturacion'], []],
  [
    ['ver_facturacion', 'editar_datos'],
    ['Abrir ticket', 'Resolver'],
  ],
])(
  'only open tickets count as overdue, and users with the permissions %j see the buttons %j',
  async ([permissions, offered]) => {
    await open({}, permissions)
    await expectVisible('1 con SLA vencido')
    expect(
      page
        .getByRole('tabpanel')
        .getByRole('button')
        .elements()
        .map((one) => one.textContent),
    ).toEqual(offered)
  },
)

test('text that is typed while a ticket is being created is kept for the next one', async () => {
  // The answer is held back until resolve is called, which leaves time to type while the write is
  // running.
  const { promise, resolve } = Promise.withResolvers<object>()
  await open({ 'POST /api/servicios-crm/tickets': () => promise })
  await input('Cliente').fill('Ana')
  await input('Asunto').fill('Sin señal')
  await page.getByRole('button', { name: 'Abrir ticket' }).click()
  await input('Cliente').fill('Beto')
  resolve({ ticket: { numero: 7, slaHoras: 24 } })
  await expectVisible('Ticket #7 abierto con SLA de 24 h.')
  // The subject is still the one that was sent, so it is cleared. The customer was changed to
  // "Beto" in the meantime and has to stay.
  await expect.element(input('Asunto')).toHaveValue('')
  await expect.element(input('Cliente')).toHaveValue('Beto')
})

test('if the churn alerts fail to load, the page does not say that there are none', async () => {
  await open({ 'GET /api/servicios-crm/churn': { error: 'Sin cálculo.' } })
  await page.getByRole('tab', { name: 'Retención (Churn)' }).click()
  await expectVisible('Sin cálculo.')
  // The pattern covers the places that could wrongly claim zero: the text of the empty list, the
  // detail of the tile and the count in the title.
  expect(page.getByText(/No hay clientes|riesgo alto|\(0\)/).elements()).toEqual([])
})

test('the plans to choose from show their price in their own currency', async () => {
  await open()
  await page.getByRole('tab', { name: /Suscripciones/ }).click()
  await page.getByRole('combobox', { name: 'Plan' }).click()
  // The default plan costs 100,000 cents, which is 1.000,00. The \s also accepts a non-breaking
  // space after the currency symbol.
  await expect.element(page.getByRole('option', { name: /^Triple/ })).toMatchTextContent(/^TripleUS\$\s1\.000,00$/)
})

test('a plan is sent in cents and basis points, and stays in the form if the server rejects it', async () => {
  const { posted } = await open({ 'POST /api/servicios-crm/planes': errorResponse(409, 'Código repetido.') })
  await page.getByRole('tab', { name: /Planes/ }).click()
  // The point groups thousands and the comma marks decimals, so "1.000" is sent as 100,000 cents
  // and "12,5" as 1250 basis points. "seis" is not a number, and the form announces that it counts
  // as 0.
  const typed = {
    Código: 'T',
    Nombre: 'Triple',
    Precio: '1.000',
    'Promo %': '12,5',
    Meses: 'seis',
    Componentes: ' TV,, Fibra ,',
  }
  for (const [name, text] of Object.entries(typed)) await input(name).fill(text)
  await page.getByRole('combobox', { name: 'Moneda' }).click()
  await page.getByRole('option', { name: 'USD' }).click()
  await expectVisible('seis se toma como 0.')
  await page.getByRole('button', { name: 'Guardar plan' }).click()
  await expectVisible('Código repetido.')
  // Comparing the whole list also proves that the plan was posted exactly once.
  expect(posted().map(({ body }) => body)).toEqual([
    {
      codigo: 'T',
      nombre: 'Triple',
      categoria: 'bundle',
      moneda: 'USD',
      precioMensualCentavos: 100_000,
      descuentoPromoBp: 1250,
      mesesPromo: 0,
      componentes: ['TV', 'Fibra'],
    },
  ])
  await expect.element(input('Nombre')).toHaveValue('Triple')
})
