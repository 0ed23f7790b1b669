/*
 * Tests the taxes workspace in a real browser page against a fake server. Most tests click through
 * the controls and then check either the last request or the visible text. Expectations on
 * requests and texts are polled, because both follow a click with a delay. Checks that something
 * is absent do not wait, so each comes after a step that proves the screen or request is up to
 * date.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import type { TaxBreakdownRow } from '#core/api/taxRecords.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { TaxesWorkspace } from './TaxesWorkspace.tsx'
import { JUNE, ONE_DAY } from './taxes.fixture.ts'

/**
 * The keys under which `fakeServer` finds its replies: method and path.
 */
const [LIST, DAYS] = ['GET /api/taxes/workspace', 'GET /api/taxes/daily']
/**
 * A string has to match the whole name. Tests pass a pattern where more text, such as an amount,
 * may follow the label.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

// One test below narrows the page, so the size is set again before each test.
beforeEach(() => page.viewport(1280, 1000))

test('the days of a row are requested for the chosen store; another period removes the store but keeps the search', async () => {
  const requests = fakeServer({ [LIST]: JUNE, [DAYS]: ONE_DAY })
  // Gives an empty object as long as there has been no request, so polling can start early.
  const lastQuery = () => Object.fromEntries(requests.at(-1)?.query ?? [])
  // The filters live outside the widget, so the test can change them later as a surrounding page
  // would.
  const filters = createStore({ periodo: 'mes_actual', comercio: 's-1' })
  const Widget = () => <TaxesWorkspace d={JUNE} filtros={useStore(filters)} />
  await renderScreen(<Widget />)
  await button(/^Tarjetas y cobradores/).click()
  await button('Por sucursal').click()
  // Clicking the store replaces the 's-1' of the filters: the query below expects 's-2'.
  await page.getByRole('cell', { name: 'Centro' }).click()
  await page.getByRole('searchbox').fill('antartida')
  await button(/^Ver día a día de/).click()
  // The comparison covers the whole query, so an extra parameter, such as the search text, would
  // fail the test.
  await expect.poll(lastQuery).toEqual({
    ...JUNE.periodo,
    concepto: 'iibb',
    jurisdiccion: 'tf',
    plataforma: 'GetNet',
    comercio: 's-2',
    origen: 'liquidaciones',
  })
  // The cells' texts may follow each other without a space, hence the optional spaces. `\s` also
  // matches the non-breaking space after the currency sign.
  await expect.element(page.getByRole('row', { name: /^10\/06\/2026/ })).toMatchTextContent(/2026 ?1 ?—.*\$\s20,00$/)

  filters.set({ periodo: '30d', comercio: 's-3' })
  // Without `concepto` and `plataforma` this is a request for the list again. The store is now
  // that of the new filters, and the origin is still the chosen one. `d` remains `JUNE`, so the
  // same period is expected.
  await expect.poll(lastQuery).toEqual({ ...JUNE.periodo, comercio: 's-3', origen: 'liquidaciones' })
  await expect.element(page.getByRole('searchbox')).toHaveValue('antartida')
  // The search leaves a single matching button, and its row must have been closed by the change.
  await expect.element(button(/^Ver día a día de/)).toHaveAttribute('aria-expanded', 'false')
})

test('if an origin fails to load, no other figures are shown, and days that failed to load can be requested again', async () => {
  // Read on each request, so the test can repair the days while the page is open.
  let works = false
  fakeServer({
    // Only the list of all origins succeeds. Choosing a single origin therefore fails.
    [LIST]: ({ query }) => (query.get('origen') === 'todos' ? JUNE : errorResponse(500, 'Sin respuesta.')()),
    [DAYS]: () => (works ? { ...ONE_DAY, dias: [] } : errorResponse(500, 'Sin días.')()),
  })
  await renderScreen(<TaxesWorkspace d={JUNE} />)
  await button('Por tarjeta').click()
  await button(/^Bancos y billeteras/).click()
  await expect.element(page.getByText('Sin respuesta.')).toBeVisible()
  // `query` returns null at once instead of waiting. That is reliable here because the error is
  // already visible, so the old figures would have been found if they were still shown.
  expect([page.getByText('Total descontado').query(), button('Por tarjeta').query()]).toEqual([null, null])

  await button(/^Todos los orígenes/).click()
  await button('Ver día a día de Ingresos Brutos').click()
  await expect.element(page.getByText('Sin días.')).toBeVisible()
  works = true
  await button('Volver a intentar').click()
  // The second reply has an empty list of days, which must give this text and not an error.
  await expect.element(page.getByText('Sin desglose diario para este filtro.')).toBeVisible()
})

test('bank charges are requested without the chosen store', async () => {
  const requests = fakeServer({ [LIST]: JUNE })
  await renderScreen(<TaxesWorkspace d={JUNE} />)
  await button('Por sucursal').click()
  await page.getByRole('cell', { name: 'Centro' }).click()
  // Wait until the store has really been sent. Otherwise its absence at the end would prove
  // nothing.
  await expect.poll(() => requests.at(-1)?.query.get('comercio')).toBe('s-2')
  await button(/^Bancos y billeteras/).click()
  await expect.poll(() => requests.at(-1)?.query.get('origen')).toBe('bancos')
  // Needs no polling, because the line above has established that the last request is the one for
  // 'bancos'.
  expect(requests.at(-1)?.query.has('comercio')).toBe(false)
})

// The reply has a concept but no `dias`. The button to try again shows that it was treated as a
// failure.
test('a response without days is an error, not a tax of zero', async () => {
  fakeServer({ [DAYS]: { concepto: 'Ingresos Brutos' } })
  await renderScreen(<TaxesWorkspace d={JUNE} />)
  await button('Ver día a día de Ingresos Brutos').click()
  await expect.element(button('Volver a intentar')).toBeVisible()
})

test('clicking a store or category opens the list of concepts', async () => {
  const requests = fakeServer({ [LIST]: JUNE })
  await renderScreen(<TaxesWorkspace d={JUNE} />)
  await page.getByRole('tab', { name: /^Otros/ }).click()
  await button('Por sucursal').click()
  await expect.element(page.getByRole('tab', { name: /^Todos/ })).toHaveAttribute('aria-selected', 'true')
  await page.getByRole('searchbox').fill('centro')
  await page.getByRole('cell', { name: 'Centro' }).click()
  await expect.poll(() => requests.at(-1)?.query.get('comercio')).toBe('s-2')
  await expect.element(page.getByText('Total mostrado (1)')).toBeVisible()

  await button('Evolución').click()
  // The trend covers all categories as well, so choosing one there has to switch the grouping to
  // 'concepto'.
  await page.getByRole('tab', { name: /^Retenciones/ }).click()
  await expect.element(button(/^Ver día a día de Ingresos Brutos/)).toBeVisible()
})

// The amounts and percentages all differ, so a card that reads the field of another one fails.
test('each figure has its own percentage and its own change', async () => {
  const resumen = {
    ...JUNE.resumen,
    total_descontado: 90,
    pct_bruto: 9,
    retenciones_percepciones: 40,
    retenciones_percepciones_pct: 4,
    iva_credito: 20,
    iva_credito_pct: 2,
    comisiones_financiero: 30,
    comisiones_financiero_pct: 3,
    anterior: { total_descontado: 45, retenciones_percepciones: 80, iva_credito: 20, comisiones_financiero: 10 },
  }
  const { container } = await renderScreen(<TaxesWorkspace preview d={{ ...JUNE, resumen }} />)
  // The changes are 45 to 90 (+100 %), 80 to 40 (-50 %) and 10 to 30 (+200 %). The IVA stays at
  // 20, and its pattern leaves no room for a change between the amount and the share.
  const tiles = [
    /Total descontado\$\s90,00\+100 %9,00\s% del brutoSobre \$\s1\.000,00 \(1 liq\.\)/,
    /Retenciones y percepciones\$\s40,00-50 %4,00\s% del bruto/,
    /IVA crédito fiscal\$\s20,002,00\s% del bruto/,
    /Comisiones y financiero\$\s30,00\+200 %3,00\s% del bruto/,
  ]
  for (const tile of tiles) await expect.element(container).toMatchTextContent(tile)
})

test('taxes of a store with unknown sales are part of the total, but not of the total rate', async () => {
  const [store] = JUNE.por_sucursal as [TaxBreakdownRow]
  // A copy of the store with the same taxes, but without a gross or a rate.
  const online = { ...store, clave: 's-9', nombre: 'Tienda en línea', bruto_liquidado: null, alicuota_efectiva: null }
  await renderScreen(<TaxesWorkspace preview d={{ ...JUNE, por_sucursal: [store, online] }} />)
  await button('Por sucursal').click()
  // Both stores have the same taxes, so each adds 20 to the 40. The rate stays at 2 %. Setting the
  // taxes of both against the one known gross would double it to 4 %.
  await expect.element(page.getByRole('row', { name: /^Total mostrado/ })).toMatchTextContent(/2,00\s%.*\$\s40,00/)
})

test('beside an open sidebar, all eight figures of a store are visible', async () => {
  await page.viewport(654, 1200)
  // Long amounts make the columns as wide as they may get. The three parts add up to the
  // `total_descontado` of 4.373.174,07 in the next line.
  const large = { bruto_liquidado: 54_609_620, retenciones: 1_387_043.9, iva: 475_865.52, comisiones: 2_510_264.65 }
  const por_sucursal = JUNE.por_sucursal.map((row) => ({ ...row, ...large, total_descontado: 4_373_174.07 }))
  await renderScreen(<TaxesWorkspace preview d={{ ...JUNE, por_sucursal }} />)
  await button('Por sucursal').click()
  await expect.element(page.getByRole('row', { name: /^Centro/ })).toMatchTextContent(/2,00\s% s\/ bruto.*1 liq\./)
  const table = page.getByRole('region', { name: 'Sucursal / Comercio' })
  // The difference is the width hidden behind horizontal scrolling, so 0 means that every column
  // fits.
  await expect.poll(() => table.element().scrollWidth - table.element().clientWidth).toBe(0)
})

test('if there is only one origin, there is no switch, and no row is marked as a bank charge', async () => {
  await renderScreen(
    <TaxesWorkspace preview d={{ ...JUNE, resumen: { ...JUNE.resumen, por_origen: { bancos: 7 } } }} />,
  )
  // Wait for the list first, because the two immediate queries below would also return null on a
  // page that is not rendered yet.
  await expect.element(page.getByText('Total mostrado (2)')).toBeVisible()
  expect([button(/^Todos los orígenes/).query(), page.getByText('Banco', { exact: true }).query()]).toEqual([
    null,
    null,
  ])
})
