/*
 * Renders the whole portfolio screen in a browser with the shared fixture and checks what a user
 * sees. The cases cover the filters in the URL, the preview, the separate figures, the detail
 * dialog and a portfolio without groups. Several of them match text content, where a label and its
 * amount follow each other without a space, and so also confirm that cents become units.
 */
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { PORTFOLIO } from '../investments.fixture.ts'
import { InvestmentPortfolio } from './InvestmentPortfolio.tsx'

/**
 * In the views where this is used, the headings of level two are the currency labels, so the
 * result tells which groups are shown. It is a function because `expect.poll` has to read the page
 * again until the list matches.
 */
const blocks = () =>
  page
    .getByRole('heading', { level: 2 })
    .elements()
    .map(({ textContent }) => textContent)
const accounts = () => page.getByLabelText('Cuenta de inversiones')

// A fixed size keeps the layout, which depends on the measured width, the same for each test.
beforeEach(() => page.viewport(1280, 900))

test('the chosen account is stored in the URL beside other parameters, without a new history entry', async () => {
  // Every plain object inherits a property called "constructor". As an account name it must match
  // no group, yet the select still has to show it.
  const at = '/s/a?vista=Cartera&cuenta_inversiones=constructor'
  const { router } = await renderScreen(<InvestmentPortfolio data={PORTFOLIO} view="cartera" />, { at })
  await expect.element(accounts()).toHaveTextContent('constructor')
  expect(blocks()).toEqual([])

  // The second step chooses the option with the empty value, which removes the parameter from the
  // URL and leaves `vista` alone.
  for (const [option, search, shown] of [
    ['Exterior', '?vista=Cartera&cuenta_inversiones=Exterior', ['EUR']],
    ['Todas las cuentas', '?vista=Cartera', ['Pesos (ARS)', 'EUR']],
  ] as const) {
    await accounts().click()
    await page.getByRole('option', { name: option }).click()
    await expect.poll(blocks).toEqual(shown)
    expect(router.state).toMatchObject({ historyAction: 'REPLACE', location: { search } })
  }
})

test('a preview ignores the filters in the URL, and shows twelve bars with their share of the total', async () => {
  // "otra" is not a known view, so the summary appears. Both currencies must show although the URL
  // asks for EUR.
  await renderScreen(<InvestmentPortfolio preview data={PORTFOLIO} view="otra" />, { at: '/?moneda_inversiones=EUR' })
  await expect.element(accounts()).toBeDisabled()
  expect(blocks()).toEqual(['Pesos (ARS)', 'EUR'])
  const bars = page.getByTitle(/^Bono ARS \d+ · Principal/)
  expect(bars.elements()).toHaveLength(12)
  // The amount and the share touch in the text: "100,00" is followed directly by "5 %", because
  // each holding is 10_000 of 200_000 cents.
  await expect.element(bars.first()).toMatchTextContent(/100,005(,0)?\s%$/)
})

test('invested money and available cash are separate figures', async () => {
  // Only the peso group is kept, with cash added, since the fixture has none. 4_200 cents read as
  // 42,00.
  const grupos = PORTFOLIO.grupos.slice(0, 1).map((group) => ({ ...group, efectivo: 4_200 }))
  const { container } = await renderScreen(<InvestmentPortfolio data={{ ...PORTFOLIO, grupos }} view="resumen" />)
  await expect.element(container).toMatchTextContent(/Efectivo disponible\$\s42,00/)
})

test('deposits and withdrawals are separate figures', async () => {
  const { container } = await renderScreen(<InvestmentPortfolio data={PORTFOLIO} view="rendimiento" />)
  await expect.element(container).toMatchTextContent(/Aportes\$\s123,00Retiros\$\s45,00/)
})

test('a holding opens in its own currency, and returns focus when it is closed', async () => {
  await renderScreen(<InvestmentPortfolio data={PORTFOLIO} view="cartera" />)
  const name = page.getByRole('button', { name: 'Bono EUR 1' })
  await expect.element(page.getByRole('row', { name: /Bono EUR 1/ })).toMatchTextContent(/EUR\s100,00/)
  await name.click()
  // The cost of 12_000 cents and the difference of -2000 cents must carry EUR, the currency of the
  // holding.
  await expect
    .element(page.getByRole('dialog'))
    .toMatchTextContent(/Costo informadoEUR\s120,00Diferencia con el costo informado-EUR\s20,00/)
  await userEvent.keyboard('{Escape}')
  await expect.element(name).toHaveFocus()
})

test.each([
  ['movimientos', 'Aporte a Exterior'],
  ['resumen', 'Tu cartera de inversiones'],
])('if there are only movements, the view %s shows "%s"', async (view, text) => {
  // Without groups or collections, only the view of movements has something to show. Any other
  // view falls back to the empty portfolio.
  await renderScreen(<InvestmentPortfolio data={{ ...PORTFOLIO, grupos: [] }} view={view} />, {
    at: '/?moneda_inversiones=EUR',
  })
  await expect.element(page.getByText(text)).toBeVisible()
  // The deposit to Principal is in ARS, so the EUR filter hides it from the movements. The empty
  // portfolio lists no entries at all.
  expect(page.getByText('Aporte a Principal').query()).toBeNull()
})
