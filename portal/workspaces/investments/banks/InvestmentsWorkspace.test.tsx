/*
 * Checks the investments workspace in a real browser page, from the user's clicks to the queries
 * that reach a fake server. The tests cover how filters combine, what remains on screen after an
 * error, and how the workspace works with the section around it, whose period it can hide. The
 * last test goes through `WidgetCard`, because there the widget's own request can fail as well.
 */
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import { SectionFilterContext } from '#kit/sections/SectionFilterContext.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { WidgetCard } from '#widgets/WidgetCard.tsx'
import { sampleWidget } from '#widgets/widgets.fixture.ts'
import { AT_THE_BANKS } from '../investments.fixture.ts'
import { InvestmentsWorkspace } from './InvestmentsWorkspace.tsx'

const LIST = 'GET /api/investments-workspace'
/**
 * With a string, the full name has to match. So 'Banco' finds the column header and not the tab
 * "Por banco".
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const view = (name: RegExp) => page.getByRole('button', { name })

beforeEach(() => page.viewport(1280, 900))

// The query is polled because the search is sent only after a short pause in typing. The first
// click on the bank column sorts upward, which gives `dir=asc`.
test('status, sort and the trimmed search are sent together with the currency', async () => {
  const requests = fakeServer({ [LIST]: AT_THE_BANKS })
  await renderScreen(<InvestmentsWorkspace d={AT_THE_BANKS} />)
  await button(/^Plazos fijos \/ vencidos/).click()
  await button('Banco').click()
  await page.getByRole('searchbox').fill('  plazo ')
  await expect
    .poll(() => requests.at(-1)?.query.toString())
    .toBe('moneda=ARS&estado=vencidos&buscar=plazo&orden=banco&dir=asc')
})

test("the chosen bank overrides the section's platform, and is kept when other filters close the open position", async () => {
  const requests = fakeServer({ [LIST]: AT_THE_BANKS })
  const lastQuery = () => requests.at(-1)?.query.toString()
  // A store lets the test change the section's filters while the workspace stays mounted. Mounting
  // it again would lose the chosen bank for another reason.
  const filters = createStore({ plataforma: 'BBVA', sociedad: 'a' })
  const Widget = () => <InvestmentsWorkspace d={AT_THE_BANKS} filtros={useStore(filters)} />
  await renderScreen(<Widget />)
  await view(/^Por banco/).click()
  await page
    .getByRole('cell', { name: /^Galicia/ })
    .first()
    .click()
  await button('Ver detalle de Plazo fijo').click()
  await expect.element(page.getByText('Constitución')).toBeVisible()

  // Only the company changes, so the reset key goes from "|||BBVA|a" to "|||BBVA|b". That closes
  // the open position, since `open` is not among the kept controls, while the bank Galicia
  // remains.
  filters.set({ plataforma: 'BBVA', sociedad: 'b' })
  await expect.element(page.getByText('Constitución')).not.toBeInTheDocument()
  await expect.poll(lastQuery).toContain('plataforma=Galicia&sociedad=b')
  // Without a chosen bank, the request falls back to the section's platform, BBVA.
  await button(/^Quitar filtro de banco/).click()
  await expect.poll(lastQuery).toContain('plataforma=BBVA&sociedad=b')
})

test('if another currency fails to load, no figures of the previous one are shown, and the user can switch back', async () => {
  fakeServer({
    [LIST]: ({ query }) => (query.get('moneda') === 'USD' ? errorResponse(500, 'Sin dólares.')() : AT_THE_BANKS),
  })
  await renderScreen(<InvestmentsWorkspace d={AT_THE_BANKS} />)
  await button(/^USD 70,00$/).click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Sin dólares.')
  // This amount belongs to the ARS data, so it must not stay on screen under a failed USD request.
  expect(document.body.textContent).not.toContain('2.500,20')
  // The name is now just "ARS": after the error, the switch lists the currencies without their
  // amounts.
  await button('ARS').click()
  await expect.element(page.getByRole('cell', { name: '35,5% TNA' })).toBeVisible()
})

test('if there is no summary in the chosen currency, the figures name the currency that they are in, and the user can switch to it', async () => {
  // Leaves the ARS summary alone while the active currency is EUR, so the cards have to fall back
  // to ARS.
  const monedas = AT_THE_BANKS.monedas.slice(0, 1)
  await renderScreen(<InvestmentsWorkspace preview d={{ ...AT_THE_BANKS, moneda_activa: 'EUR', monedas }} />)
  await expect.element(button(/^ARS/)).toBeVisible()
  await expect.element(button(/^Cartera vigente \(ARS\) \$\s2\.500,20/)).toBeVisible()
  await expect.element(button(/^Variación del historial \+\$\s0,00/)).toBeVisible()
  await expect.element(button(/^Plazos fijos \/ vencidos — 3 vencidos/)).toBeVisible()
})

test("opening the chart shows the section's period again, and a hidden chart stays hidden at the next visit", async () => {
  const setHidePeriod = vi.fn()
  const workspace = (
    <SectionFilterContext value={{ setHidePeriod }}>
      <InvestmentsWorkspace preview d={AT_THE_BANKS} />
    </SectionFilterContext>
  )
  const first = await renderScreen(workspace)
  // The first tab is the positions list, for which the period is hidden.
  expect(setHidePeriod).toHaveBeenLastCalledWith(true)
  await button(/^Variación del historial/).click()
  expect(setHidePeriod).toHaveBeenLastCalledWith(false)
  await button('Ocultar gráfico').click()
  await first.unmount()

  // The second render starts with new controls, back on the positions tab. That the chart is
  // hidden must therefore come from what was stored outside the component.
  await renderScreen(workspace)
  await view(/^Evolución/).click()
  await expect.element(page.getByText('Gráfico oculto.')).toBeVisible()
})

test('if a widget fails after its period was hidden, the error stays until the user retries', async () => {
  let isServerUp = false
  fakeServer({
    'GET /api/widgets/w1/data': ({ query }) =>
      isServerUp || query.has('periodo') ? { cartera_inversiones: AT_THE_BANKS } : errorResponse(500, 'Sin bancos.')(),
  })
  const w = sampleWidget('cartera_inversiones', 'Fondos', {})
  const flags: boolean[] = []
  // Plays the part of the section: once the workspace hides the period, the widget is rendered
  // without `periodo`. The server answers the first request, which has the period, and fails the
  // next one, which does not.
  function Section() {
    const [periodHidden, setHidePeriod] = useState(false)
    // Records changes only, so repeated renders with the same value add nothing.
    if (flags.at(-1) !== periodHidden) flags.push(periodHidden)
    return (
      <SectionFilterContext value={{ periodHidden, setHidePeriod }}>
        <WidgetCard w={{ ...w, datos: undefined }} filtros={periodHidden ? {} : { periodo: '7d' }} />
      </SectionFilterContext>
    )
  }
  await renderScreen(<Section />)
  await expect.element(page.getByText('Sin bancos.')).toBeVisible()
  // A third entry would mean that the error had brought the period back, which would send the
  // request that succeeds and remove the error without a retry.
  expect(flags).toEqual([false, true])
  isServerUp = true
  await button('Volver a intentar').click()
  await expect.element(button('Ver detalle de Plazo fijo')).toBeVisible()
})
