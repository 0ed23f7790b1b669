/*
 * Runs the promotions workspace in a browser against a fake server. The first two tests read the
 * recorded queries to see how clicks and the section's filters combine. The others check what is
 * on the page after a failed or empty answer, and with or without permission to see costs.
 */
import { useState } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { PromotionsWorkspace } from './PromotionsWorkspace.tsx'
import { PLAN, samplePromotionsData } from './promotions.fixture.ts'

const LIST = 'GET /api/promotions/workspace'
/**
 * The sale itself permits costs in both runs of the last test, so only the workspace's data
 * decides whether they appear. Its null settlement leads to the unsettled notice.
 */
const SALE = { plataforma_nombre: 'GetNet', bruto: 1000, liquidacion: null, hermanas: [], puede_ver_impuestos: true }
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

beforeEach(() => page.viewport(1280, 1200))

test("clicking a plan overrides the section's filter, and the segment and the tile of a group toggle the same filter", async () => {
  const d = samplePromotionsData()
  const requests = fakeServer({ [LIST]: d })
  // Looks at the latest request only, and gives an empty object while there is none.
  const lastQuery = () => Object.fromEntries(requests.at(-1)?.query ?? [])
  await renderScreen(<PromotionsWorkspace d={d} filtros={{ periodo: '7d', tarjeta: 'Naranja' }} />)
  await expect.element(page.getByText(/TD: \$\s10,00$/).first()).toBeVisible()
  await page.getByText(PLAN.plan_nombre).click()
  await expect.poll(lastQuery).toMatchObject({ periodo: '7d', plataforma: 'GetNet', tarjeta: 'Visa', cuotas: '3' })

  // The segment and the tile carry the same label. Their accessible names differ in what follows
  // it: a colon for the segment, a space and the amount for the tile.
  const [part, tile] = [button(/^2 a 3 cuotas:/), button(/^2 a 3 cuotas\s\$/)]
  part.element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(tile).toHaveAttribute('aria-pressed', 'true')
  // The group's `2_3` replaces the `3` that the clicked plan had set, since both use the `cuotas`
  // filter.
  await expect.poll(lastQuery).toMatchObject({ cuotas: '2_3' })
  await tile.click()
  await expect.element(part).toHaveAttribute('aria-pressed', 'false')
  // Clearing the clicked Visa lets the section's Naranja apply again. `toEqual` compares the whole
  // query, so it also proves that no `cuotas` filter is left after the tile was switched off.
  await button('Visa').click()
  await button(/^Tasa atípica/).click()
  await expect.poll(lastQuery).toEqual({
    periodo: '7d',
    plataforma: 'GetNet',
    tarjeta: 'Naranja',
    estado: 'con_costo',
    orden: 'fecha',
    dir: 'desc',
    pagina: '1',
  })
})

test("a newer choice in the section's filters replaces a clicked branch, but no other filter", async () => {
  const d = samplePromotionsData()
  const requests = fakeServer({ [LIST]: d })
  const lastFilters = () => ['comercio', 'tarjeta'].map((name) => requests.at(-1)?.query.get(name))
  function Section() {
    const [comercio, choose] = useState<string>()
    return (
      <>
        <button type="button" onClick={() => choose('s-2')}>
          Avellaneda
        </button>
        <PromotionsWorkspace d={d} filtros={{ comercio }} />
      </>
    )
  }
  await renderScreen(<Section />)
  await button('Por tarjeta').click()
  await page.getByRole('row', { name: /^Visa/ }).click()
  await button('Por sucursal').click()
  await page.getByRole('row', { name: /^Centro/ }).click()
  await expect.poll(lastFilters).toEqual(['s-1', 'Visa'])
  // The section now picks a store, which must replace the clicked `s-1`. The clicked card is a
  // different filter and must survive.
  await button('Avellaneda').click()
  await expect.poll(lastFilters).toEqual(['s-2', 'Visa'])
})

test.each([
  ['fails', errorResponse(500, 'Sin respuesta.'), 'Sin respuesta.'],
  ['finds nothing', { ...samplePromotionsData(), resumen: null }, 'Sin ventas en promoción en este recorte'],
])('a filter that %s shows no figures, and can be undone', async (_, response, message) => {
  const d = samplePromotionsData()
  fakeServer({
    // Only requests with a `cuotas` filter get the failing or empty answer. Removing the filter
    // therefore brings the normal data back. `response` is either a function that makes the
    // response or plain data.
    [LIST]: ({ query }) => (query.has('cuotas') ? (typeof response === 'function' ? response() : response) : d),
  })
  await renderScreen(<PromotionsWorkspace d={d} />)
  await button(/^1 pago/).click()
  await expect.element(page.getByText(message)).toBeVisible()
  // Figures from the unfiltered answer must not stay on the page beside the message.
  expect(document.body.textContent).not.toContain('1.000')
  // A string must match the whole name, so this finds the button named after the filter alone,
  // which removes it.
  await button('1 pago').click()
  await expect.element(page.getByText(PLAN.plan_nombre)).toBeVisible()
})

test.each([true, false])('costs are shown without a sign, and only with permission: %s', async (seesCosts) => {
  const d = samplePromotionsData(seesCosts)
  fakeServer({ 'GET /api/sales/detail': SALE })
  await renderScreen(<PromotionsWorkspace d={d} />)
  for (const view of ['Por plan y cuotas', 'Por sucursal', 'Evolución 6m', 'Operaciones']) {
    await page.getByRole('button', { name: view }).click()
    if (view === 'Operaciones') {
      // Opens the detail of one operation, so that the checks below cover its costs too.
      await button('Ver detalle de 1').click()
      await expect.element(page.getByText('Liquidación vinculada', { exact: true })).toBeVisible()
    }
    // Each view must show at least one of these costs when they are permitted, and none of them
    // otherwise.
    expect(/133,10|13,3|100,00/.test(document.body.textContent)).toBe(seesCosts)
    expect(document.body.textContent).not.toMatch(/-\$/)
  }
})
