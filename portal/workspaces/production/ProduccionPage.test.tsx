/*
 * Tests the production page in a browser against a fake server: access by permission, hints for
 * empty lists, quantity and amount input, and load errors. Each test opens the page through
 * `open`, which supplies default responses that a test can override, then works with it by role
 * and visible text. The assertions cover both what the page shows and which requests it sends.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { ProduccionPage } from './ProduccionPage.tsx'

const button = (name: string) => page.getByRole('button', { name })
/**
 * `exact: false` lets a test name part of a label, so 'Presupuesto' finds the field 'Presupuesto
 * ($)'. The tab helper does the same, since 'Recetas' is just the start of that tab's label.
 */
const textbox = (name: string) => page.getByRole('textbox', { name, exact: false })
const openTab = (name: string) => page.getByRole('tab', { name, exact: false }).click()
/**
 * A text can occur more than once on the page, so the last match is taken. A locator with several
 * matches would fail the assertion.
 */
const expectVisible = (text: string | RegExp) => expect.element(page.getByText(text).last()).toBeVisible()

/**
 * One order for each state. The array index becomes the number, so they run from #0 'planificada'
 * to #3 'cancelada'. Total and unit cost differ on purpose: 900 and 300 cents can be told apart in
 * a row.
 */
const ORDERS = ['planificada', 'en_proceso', 'completada', 'cancelada'].map((estado, numero) => ({
  id: estado,
  numero,
  estado,
  productoFinalNombre: 'Toallas',
  costoTotalCentavos: 900,
  costoUnitarioCentavos: 300,
}))

/**
 * The given responses are spread last, so they replace the default for the same route. By default
 * the user can view and edit.
 */
const open = (responses = {}, permissions = ['ver_facturacion', 'editar_datos']) =>
  openWithPermissions(<ProduccionPage />, permissions, {
    'GET /api/produccion/ordenes': { ordenes: ORDERS },
    'GET /api/produccion/recetas': { recetas: [] },
    'GET /api/produccion/proyectos': { proyectos: [] },
    'GET /api/inventory/productos': { productos: [] },
    ...responses,
  })

test('without permission no data is requested', async () => {
  const { requests } = await open({}, [])
  await expectVisible(/Pedile a un administrador/)
  // The missing-access text is awaited first, so the page has rendered before the requests are
  // checked.
  expect(requests.filter(({ path }) => /produccion|inventory/.test(path))).toEqual([])
})

test.for([
  [['ver_facturacion'], []],
  [
    ['ver_facturacion', 'editar_datos'],
    ['Planificar orden', 'Completar y mover stock', 'Completar y mover stock'],
  ],
])(
  'only open orders can be completed, and users with the permissions %j see the buttons %j',
  async ([permissions, offered]) => {
    await open({}, permissions)
    // `elements()` below reads the page once without retrying, so the test first waits for a text
    // from the last order.
    await expectVisible('Cancelada')
    const buttons = page.getByRole('tabpanel').getByRole('button').elements()
    expect(buttons.map(({ textContent }) => textContent).filter((text) => /Planificar|Completar/.test(text))).toEqual(
      offered,
    )
  },
)

test('while there are no recipes or products yet, the forms say where to create them', async () => {
  await open()
  await expect
    .element(page.getByRole('combobox', { name: 'Receta / BOM' }))
    .toHaveAccessibleDescription(/Creá la primera/)
  await openTab('Recetas')
  await expect.element(page.getByRole('link', { name: /en Stock/ }).first()).toHaveAttribute('href', '/stock')
})

test('an invalid quantity, which counts as 1, shows a warning', async () => {
  await open()
  await textbox('Cantidad de lotes').fill('10 lotes')
  await expectVisible('10 lotes se toma como 1.')
  await textbox('Cantidad de lotes').fill('10')
  await expect.element(page.getByText(/se toma como/)).not.toBeInTheDocument()
})

test('the cost of an order and of a unit are separate, as are the income and the costs of a project', async () => {
  const project = { id: 'x', codigo: 'PRJ-1', nombre: 'Obra', ingresosCentavos: 500, costosCentavos: 200 }
  await open({ 'GET /api/produccion/proyectos': { proyectos: [project] } })
  // The row's text joins its cells without a separator, so the total $ 9,00 is directly followed
  // by the unit cost $ 3,00. `\s` also matches a no-break space after the currency symbol.
  await expect.element(page.getByRole('row', { name: /^#0/ })).toMatchTextContent(/\$\s9,00\$\s3,00/)
  await openTab('Proyectos')
  await expect.element(page.getByRole('row', { name: /^PRJ-1/ })).toMatchTextContent(/\$\s5,00\$\s2,00/)
})

test('if the projects fail to load, the page does not say that there are none; an invalid budget is not sent', async () => {
  const { posted } = await open({
    'GET /api/produccion/proyectos': errorResponse(500, 'Base ocupada.'),
    'POST /api/produccion/proyectos': { proyecto: { codigo: 'PRJ-9' } },
  })
  await openTab('Proyectos')
  // Wait for the error before checking that the empty text is absent. That check would also pass
  // while the projects are still loading.
  await expectVisible('Base ocupada.')
  expect(page.getByText(/Todavía no creaste|totales/).elements()).toEqual([])
  await textbox('Código').fill('PRJ-9')
  await textbox('Nombre del proyecto').fill('Obra')
  await textbox('Presupuesto').fill('un millón')
  // This click must send nothing, because 'un millón' is not an amount. The next one sends
  // 1.000.000 as 100,000,000 cents.
  await button('Crear proyecto').click()
  await textbox('Presupuesto').fill('1.000.000')
  await button('Crear proyecto').click()
  await expectVisible('Proyecto PRJ-9 creado.')
  // The array must match in length too, so this also proves that the first click posted nothing.
  // The hourly rate was left empty and is sent as 0.
  expect(posted()).toMatchObject([{ body: { presupuestoCentavos: 100_000_000, tarifaHoraCentavos: 0 } }])
})
