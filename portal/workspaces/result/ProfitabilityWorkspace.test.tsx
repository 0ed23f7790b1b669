/*
 * Tests the workspace in a browser against a fake server, and the CSV export as a plain function.
 * The screen tests follow what the user sees while a currency loads, after an invalid response and
 * on the other tabs. The argument of `sampleResultData` is the operating result, and the costs
 * follow from it: with revenue of 1,000, a result of 125.5 means costs of 874.5.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { SectionFilterContext } from '#kit/sections/SectionFilterContext.ts'
import { formatCsv } from '#locale/csv.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { textsIn } from '#locale/translate.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
// Import the chart library in advance. On a busy machine, loading it takes longer than a test waits.
import '#widgets/charts/SeriesPlot.tsx'
import { exportProfitabilityCsv } from './exportProfitabilityCsv.ts'
import { ProfitabilityWorkspace } from './ProfitabilityWorkspace.tsx'
import { sampleResultData } from './result.fixture.ts'

const RESULT = 'GET /api/profitability/workspace'
const button = (name: string) => page.getByRole('button', { name, exact: true })
const lastLine = () => page.getByRole('row', { name: /^Resultado operativo/ })

beforeEach(() => page.viewport(1280, 900))

test('amounts in pesos stay until those in dollars have loaded, and an invalid response shows an error', async () => {
  // Stays pending until the test resolves it, so that the screen can be checked while the dollars
  // are loading.
  const dollars = Promise.withResolvers<object>()
  // The fake server reads this variable at each request, so reassigning it later gives the retry a
  // different response.
  let respondInDollars = () => dollars.promise
  const requests = fakeServer({
    [RESULT]: ({ query }) => (query.get('moneda') === 'USD' ? respondInDollars() : sampleResultData(125.5)),
  })
  await renderScreen(
    <ProfitabilityWorkspace d={sampleResultData(125.5)} filtros={{ comercio: 'lanus', mes: '2026-01' }} />,
  )
  await expect
    .element(document.body)
    .toMatchTextContent(/Ingresos brutos\$\s1\.000,00.*impuestos\$\s60,00.*Compras y gastos\$\s814,50/)

  await button('USD').click()
  // `mes` is missing from the query because the workspace sends only the filters that it lists by
  // name.
  await expect.poll(() => requests.at(-1)?.query.toString()).toBe('moneda=USD&comercio=lanus')
  // The switch shows the currency of the data on screen, so ARS stays pressed although USD was
  // requested.
  await expect.element(button('ARS')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(lastLine()).toMatchTextContent(/\$\s125,50/)
  await expect.element(button('CSV')).toBeDisabled()

  // This response has a currency but no figures. The alert must then replace the old amounts, not
  // appear beside them.
  dollars.resolve({ moneda: 'USD' })
  await expect.element(page.getByRole('alert')).toBeVisible()
  expect(lastLine().query()).toBeNull()
  respondInDollars = async () => sampleResultData(-40, 'USD')
  await button('Volver a intentar').click()
  // A result of -40 means costs of 1,040. Both amounts are negative, but only the result has the
  // color of a loss.
  await expect.element(lastLine().getByText(/^-USD\s40,00$/)).toHaveClass('text-bad')
  await expect.element(page.getByRole('cell').getByText(/^-USD\s1\.040,00$/)).toHaveClass('text-muted')
})

test('a company outside Argentina can return from dollars to its own currency', async () => {
  // Answers in whichever currency is requested, so the pressed button shows which request was made
  // last.
  fakeServer({ [RESULT]: ({ query }) => sampleResultData(125.5, query.get('moneda') ?? '') })
  await renderScreen(<ProfitabilityWorkspace d={sampleResultData(125.5, 'MXN')} />)
  await button('USD').click()
  await button('MXN').click()
  await expect.element(button('MXN')).toHaveAttribute('aria-pressed', 'true')
})

test("the monthly view does not hide the section's period, and a heavy loss is drawn below zero", async () => {
  const setHidePeriod = vi.fn()
  await renderScreen(
    <SectionFilterContext value={{ setHidePeriod }}>
      <ProfitabilityWorkspace preview d={sampleResultData(-8000)} />
    </SectionFilterContext>,
  )
  await page.getByRole('tab', { name: 'Evolución 6 meses' }).click()
  const ticks = () => [...document.querySelectorAll('svg text')].map(({ textContent }) => textContent)
  // With a result of -8000, the axis needs a label that starts with -8 or -9. An axis that ended
  // at zero would have none.
  await expect.poll(ticks).toContainEqual(expect.stringMatching(/^-[89]/))

  await page.getByRole('tab', { name: 'Por sucursal' }).click()
  await expect.element(page.getByText('Sin liquidaciones por sucursal en el período.')).toBeVisible()
  // Calls with other arguments are allowed; only hiding the period is wrong.
  expect(setHidePeriod).not.toHaveBeenCalledWith(true)
})

test('the CSV file has commas, unformatted numbers and empty cells for missing values', () => {
  // The fallback applies if the export names no dialect. The expected lines have commas, so the
  // test fails if the English export stops choosing its own dialect.
  const { lines, dialect = 'semicolon' } = exportProfitabilityCsv(sampleResultData(125.5), textsIn('en', resultTexts))
  // The share is the amount divided by the revenue: -874.5 of 1,000 gives -87.45. The second label
  // is quoted because it contains a comma, and the quotes inside it are doubled.
  expect(formatCsv(lines, dialect).split('\n')).toEqual([
    'Line item,Current period,Previous period,Change %,% of revenue',
    'Ingresos brutos,1000,0,,100',
    '"Compras, gastos y ""otros""",-874.5,0,,-87.45',
    'Resultado operativo,125.5,0,,12.55',
  ])
})
