import type { ReactNode } from 'react'
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import { applyRegion } from '#core/applyRegion.ts'
import { getSectionContext } from '#kit/sections/sectionContext.ts'
import { applyCompanySwitch } from '#kit/topbar/sessionChanges.ts'
import { regionByCode } from '#locale/regions.ts'
import { errorResponse, fakeServer, type RecordedRequest } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { BanksPage } from './BanksPage.tsx'
import { DOLLARS, REPORT, sampleBankMatch, sampleBankMovement } from './banks.fixture.ts'

const ME = { username: 'ana', name: 'Ana', org: 'Sur' }
const MATCHES = '/api/invoicing/collections/bank-matches'
const button = (name: string | RegExp) => page.getByRole('button', { name })
const tab = (name: string) => page.getByRole('tab', { name })
const text = (words: string | RegExp) => page.getByText(words, { exact: false })

async function open(changes: Record<string, object> = {}, element: ReactNode = <BanksPage />, width = 1200) {
  await page.viewport(width, 900)
  const responses: Record<string, object> = {
    'GET /api/auth/me': ME,
    'GET /api/board': [],
    'GET /api/banks': REPORT,
    [`GET ${MATCHES}`]: { pending: [], recentApplied: [] },
    ...changes,
  }
  const requests = fakeServer(responses)
  const screen = await renderScreen(element)
  const bankQueries = () => requests.filter(({ path }) => path === '/api/banks').map(({ query }) => `${query}`)
  return { ...screen, responses, requests, bankQueries }
}

async function choose(field: string, option: string) {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option, exact: true }).click()
}

test('charges stay in pesos while dollars are chosen or loading; if a filter fails, no figures are shown', async () => {
  const { responses, container } = await open()
  await expect.element(text('Suma parcial de 1 de 2 cuentas · Faltan saldos')).toBeVisible()
  await expect.element(page.getByTitle(/^\+\$\s2\.600,00$/)).toBeVisible()
  await expect.element(container).toMatchTextContent(/Ingresos del período\$\s3\.000,00.*Egresos del período\$\s400,00/)
  const flow = page.getByRole('application', { name: /cada día/ })
  await expect.element(flow).toBeVisible()
  flow.element().focus()
  await expect.element(page.getByRole('status').getByText(/^\$\s3\.000,00$/)).toBeVisible()
  await button('Dólares').click()
  await expect.element(page.getByTitle(/^USD\s70,00$/)).toBeVisible()
  await expect.element(text(/^Comisiones: -\$\s400,00$/)).toBeVisible()

  const slow = Promise.withResolvers<Response>()
  responses['GET /api/banks'] = () => slow.promise
  await button('Filtros').click()
  await choose('Moneda', 'USD')
  await expect.element(button('Exportar')).toBeDisabled()
  await expect.element(text(/^Comisiones: -\$\s400,00$/)).toBeVisible()

  slow.resolve(errorResponse(500, 'El banco no responde.')())
  await expect.element(page.getByRole('alert')).toMatchTextContent('El banco no responde.')
  await expect.element(text('Saldo disponible')).not.toBeInTheDocument()
  await expect.element(button('Dólares')).toBeVisible()

  responses['GET /api/banks'] = { ...REPORT, totales: [DOLLARS] }
  await button('Volver a intentar').click()
  await expect.element(text(/^Comisiones: -USD\s400,00$/)).toBeVisible()
})

test("in another region, charges are shown in the currency of the company's accounts", async () => {
  onTestFinished(() => applyRegion())
  await open({ 'GET /api/auth/me': { ...ME, region: regionByCode('MX') } })
  await expect.element(text(/^Comisiones: -ARS\s400\.00$/)).toBeVisible()
})

test.each([
  ['no accounts', { 'GET /api/banks': { ...REPORT, cuentas: [] } }, 'todavía no tienen cuentas con datos', 1],
  ['a response without its lists', { 'GET /api/banks': { periodo: REPORT.periodo } }, 'no llegó bien', 1],
  ['no permission', { 'GET /api/auth/me': { ...ME, acceso: { permisos: [] } } }, 'Pedile a un administrador', 0],
])('%s', async (_, changes, message, requestCount) => {
  const { bankQueries } = await open(changes)
  await expect.element(text(message)).toBeVisible()
  expect(bankQueries()).toHaveLength(requestCount)
})

test('two identical movements on different pages are both listed, and filtering by direction sends no request', async () => {
  const movimientos = [sampleBankMovement('Depósito', 100), sampleBankMovement('Ajuste', null)]
  const { bankQueries } = await open({ 'GET /api/banks': { ...REPORT, movimientos, paginas: 2 } }, <BanksPage />, 390)
  await tab('Movimientos').click()
  const entries = page.getByRole('list', { name: 'Movimientos bancarios' }).getByRole('listitem')
  await expect.element(entries).toHaveLength(4)
  await button('Ingresos (+)').click()
  await expect.element(text('2 en esta vista')).toBeVisible()
  await expect.element(text('Mostrando 4 de 4 movimientos')).toBeVisible()
  expect(bankQueries()).toEqual(['pagina=1', 'pagina=2'])
})

test('all movements of an account are listed without an earlier search', async () => {
  const { bankQueries } = await open()
  await tab('Movimientos').click()
  await page.getByRole('searchbox').fill('ana')
  await page.getByRole('row', { name: /Ana/ }).click()
  await button('Ver todos los movimientos de esta cuenta').click()
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
  await expect.element(text('Ajuste de saldo')).toBeVisible()
  await expect.poll(() => bankQueries().at(-1)).toMatch(/^banco=Galicia&cuenta=\d&moneda=ARS&pagina=1$/)

  await page.getByRole('searchbox').fill('ana')
  await tab('Cuentas').click()
  await button(/Ver movimientos/)
    .first()
    .click()
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
})

test('the export uses the displayed period and search; after a company switch both are cleared', async () => {
  const { bankQueries, requests, cache } = await open({ 'POST /api/banks/export': errorResponse(500, 'Sin espacio.') })
  await tab('Cuentas').click()
  const account = page.getByRole('group', { name: /Cuenta 2/ })
  await expect.element(account).toMatchTextContent(/IngresosUSD\s3\.000,00EgresosUSD\s400,00/)
  await account.getByRole('button', { name: /Ver movimientos/ }).click()
  await expect.element(tab('Movimientos')).toHaveFocus()
  await page.getByRole('searchbox').fill(' luz ')
  await expect.poll(() => getSectionContext('bancos').contexto).toMatch(/Cuenta: Cuenta 2 · .* · Búsqueda: "luz"$/)
  await button('Exportar').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Sin espacio.')
  expect(requests.at(-1)?.body).toEqual({
    banco: 'Galicia',
    cuenta: '2',
    moneda: 'USD',
    buscar: 'luz',
    ...REPORT.periodo,
  })

  await applyCompanySwitch(cache, 'norte')
  await expect.poll(() => bankQueries().at(-1)).toBe('sociedad=norte&pagina=1')
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test('an error is shown in the drawer of its movement, and a credit that was used is not suggested for another invoice', async () => {
  const { responses, requests } = await open({
    [`GET ${MATCHES}`]: { pending: [sampleBankMatch('Ana'), sampleBankMatch('Beto')], recentApplied: [] },
    [`POST ${MATCHES}/Beto/confirm`]: errorResponse(409, 'La factura está anulada.'),
  })
  await tab('Movimientos').click()
  const drawer = page.getByRole('dialog')
  const row = page.getByRole('row', { name: /Beto/ })
  await row.click()
  await expect.element(drawer).toMatchTextContent(/Saldo informado\$\s9\.000,00/)
  // On a small screen, the message appears below the fold. A second click could then record a colleague's payment again.
  await page.viewport(1093, 480)
  await button('Confirmar cobro').click()
  await expect.element(drawer.getByRole('alert')).toMatchTextContent('La factura está anulada.')
  await expect.element(drawer.getByRole('alert')).toBeInViewport({ ratio: 1 })

  responses[`POST ${MATCHES}/Beto/confirm`] = () => {
    responses[`GET ${MATCHES}`] = { pending: [sampleBankMatch('Ana')], recentApplied: [] }
    return {}
  }
  await button('Confirmar cobro').dblClick()
  await expect.element(drawer.getByRole('status')).toMatchTextContent('Cobro imputado en Factura A 0003-12.')
  await expect.element(button('Confirmar cobro')).not.toBeInTheDocument()
  await userEvent.keyboard('{Escape}')
  await expect.element(row).toHaveFocus()
  await expect.element(text('1 crédito bancario coincide')).toBeVisible()
  expect(requests.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([
    { includeWithholding: false },
    { includeWithholding: false },
  ])

  await page.getByRole('row', { name: /Ana/ }).click()
  await expect.element(drawer.getByRole('link')).toHaveAttribute('href', '/facturacion?tab=invoices&invoice=f%2F1')
  await expect.element(drawer.getByRole('status')).not.toBeInTheDocument()
})

test('a credit that was used despite a lost response is not suggested for the next matching invoice', async () => {
  const { responses } = await open({
    [`GET ${MATCHES}`]: { pending: [sampleBankMatch('Beto'), sampleBankMatch('Caro')], recentApplied: [] },
    [`POST ${MATCHES}/Beto/confirm`]: () => {
      responses[`GET ${MATCHES}`] = { pending: [sampleBankMatch('Caro')], recentApplied: [] }
      return errorResponse(500)()
    },
  })
  await tab('Movimientos').click()
  await page.getByRole('row', { name: /Beto/ }).click()
  await button('Confirmar cobro').click()
  await expect.element(page.getByRole('dialog').getByRole('alert')).toMatchTextContent('Aun así, puede')
  await expect.element(button('Confirmar cobro')).not.toBeInTheDocument()
})

test("the section's bank filter applies until the user chooses a bank on the page, and again when the section's filters change", async () => {
  const section = createStore({ plataforma: 'Macro', periodo: '30d' })
  const InSection = () => <BanksPage embedded filtros={useStore(section)} initialData={REPORT} />
  const response = ({ query }: RecordedRequest) => ({ ...REPORT, cantidad: query.has('banco') ? 7 : 12 })
  const { bankQueries } = await open({ 'GET /api/banks': response }, <InSection />)
  await expect.element(button('Ver los 7 movimientos →')).toBeVisible()
  await button('Filtros').click()
  await choose('Banco', 'Todos los bancos')
  await expect.element(button('Ver los 12 movimientos →')).toBeVisible()
  section.set({ plataforma: 'Macro', periodo: '7d' })
  await expect.element(button('Ver los 7 movimientos →')).toBeVisible()
  const days = 'desde=2026-05-01&hasta=2026-05-31&pagina=1'
  expect(bankQueries().slice(0, 2)).toEqual([`banco=Macro&${days}`, days])
})

test('a preview shows its own data, and has no buttons that would request other data', async () => {
  const { requests } = await open({}, <BanksPage preview initialData={{ ...REPORT, cantidad: 90, paginas: 2 }} />)
  await tab('Movimientos').click()
  await expect.element(text('Mostrando 4 de 90 movimientos')).toBeVisible()
  expect(button(/Filtros|Actualizar|Cargar|Conectar/).elements()).toEqual([])
  await expect.element(page.getByRole('searchbox')).not.toBeInTheDocument()
  await page.getByRole('row', { name: /Ajuste/ }).click()
  await expect.element(page.getByRole('dialog')).toMatchTextContent('Sin importe informado')
  await expect.element(button(/Ver todos/)).not.toBeInTheDocument()
  expect(requests.map(({ path }) => path)).toEqual(['/api/auth/me'])
})
