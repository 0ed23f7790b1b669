import { useState } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { SectionFilterContext } from '#kit/sections/SectionFilterContext.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleSettlementDetail } from '#workspaces/shared/settlements/settlement.fixture.ts'
import { CollectionsWorkspace } from './CollectionsWorkspace.tsx'
import { sampleCollectionsData, WITHOUT_RIGHTS } from './collections.fixture.ts'

const [LIST, DETAIL] = ['GET /api/collections/workspace', 'GET /api/settlements/detail']
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const visibleTexts = (texts: string[]) => texts.filter((text) => document.body.textContent.includes(text))

beforeEach(() => page.viewport(1400, 1400))

test.each([
  [
    'with',
    sampleCollectionsData(),
    ['Ir a Conciliación', 'Banco / Acreditación', 'Desglose de', 'Acreditado banco', 'desc.'],
  ],
  ['without', WITHOUT_RIGHTS, []],
])(
  '%s both permissions, the right figures are shown, and the open payout survives a change of view',
  async (_, d, expected) => {
    fakeServer({ [DETAIL]: sampleSettlementDetail() })
    await renderScreen(<CollectionsWorkspace d={d} />)
    await button('Acreditaciones y atrasos').click()
    await button('Ver detalle de 1').click()
    await expect.element(page.getByText('Ventas incluidas (2)')).toBeVisible()
    const found = visibleTexts(['Ir a Conciliación', 'Banco / Acreditación', 'Desglose de'])
    await button('Por tarjeta').click()
    found.push(...visibleTexts(['Acreditado banco']))
    await button('Evolución 6m').click()
    expect([...found, ...visibleTexts(['desc.'])]).toEqual(expected)
    await button('Acreditaciones y atrasos').click()
    await expect.element(button('Ver detalle de 1')).toHaveAttribute('aria-expanded', 'true')
  },
)

test("clicking a figure lists the payouts of its month; choosing a view shows the section's period again and resets the month", async () => {
  const d = sampleCollectionsData()
  const requests = fakeServer({ [LIST]: d })
  const lastParameters = () => ['mes', 'periodo', 'estado'].map((name) => requests.at(-1)?.query.get(name))
  function Section() {
    const [hidden, setHidePeriod] = useState(false)
    return (
      <SectionFilterContext value={{ setHidePeriod }}>
        <CollectionsWorkspace d={d} filtros={hidden ? {} : { periodo: '7d' }} />
      </SectionFilterContext>
    )
  }
  await renderScreen(<Section />)
  await button('Atrás').click()
  await expect.poll(lastParameters).toEqual(['2026-05', 'rango', 'todas'])
  await button('Hoy').click()
  await button(/^Atrasado/).click()
  await expect.poll(lastParameters).toEqual([null, null, 'atrasadas'])
  await button('Calendario mensual').click()
  await button('Atrás').click()
  await button(/^Atrasado/).click()
  await expect.poll(lastParameters).toEqual(['2026-05', 'rango', 'atrasadas'])
  await button('Acreditaciones y atrasos').click()
  await expect.element(button('Atrasadas')).toHaveAttribute('aria-pressed', 'true')
  await expect.poll(lastParameters).toEqual([null, '7d', 'atrasadas'])
  await button('Calendario mensual').click()
  await button(/^Payway · /)
    .first()
    .click()
  await button('Por sucursal').click()
  await expect.poll(lastParameters).toEqual([null, 'rango', 'todas'])
})

test('if a month fails to load, no other figures are shown, and the user can go back', async () => {
  const d = sampleCollectionsData()
  fakeServer({ [LIST]: ({ query }) => (query.has('mes') ? errorResponse(500, 'Sin respuesta.')() : d) })
  await renderScreen(<CollectionsWorkspace d={d} />)
  await button('Atrás').click()
  await expect.element(page.getByRole('alert').getByText('Sin respuesta.')).toBeVisible()
  expect(visibleTexts(['Llegó al banco'])).toEqual([])
  await button('mayo de 2026').click()
  await expect.element(button(/^Llegó al banco/)).toBeVisible()
})

test('each figure shows its own amount, and that of the open payouts is a sum', async () => {
  fakeServer()
  await renderScreen(<CollectionsWorkspace d={sampleCollectionsData()} />)
  for (const [tile, amount] of [
    [/^Llegó al banco/, '$ 139.874.215,50'],
    [/^Atrasado/, '$ 3.078.000,00'],
    [/^En espera y sin cruzar/, '$ 4.530.800,00'],
    [/^Próximos a acreditar/, '$ 8.945.000,00'],
  ] as const)
    await expect.element(button(tile)).toMatchTextContent(amount)
  await button('Evolución 6m').click()
  await expect.element(document.body).toMatchTextContent(/\$\s4\.750,50Bruto: \$\s5\.000,00/)
})

test('clicking a branch or a figure filters the list, and keeps the search', async () => {
  const d = sampleCollectionsData()
  const requests = fakeServer({ [LIST]: d })
  const lastParameters = () => ['comercio', 'buscar', 'estado'].map((name) => requests.at(-1)?.query.get(name))
  const company = { sociedad: '30-7', tipo_fecha: 'pago' }
  await renderScreen(<CollectionsWorkspace d={d} filtros={{ comercio: 's-9', ...company }} />)
  await button('Por sucursal').click()
  await expect.element(page.getByRole('row', { name: /Lanús/ })).toMatchTextContent(/\$\s1\.000,00\$\s950,50/)
  await page.getByRole('row', { name: /Lanús/ }).click()
  await page.getByRole('searchbox').fill(' visa ')
  await expect.poll(lastParameters).toEqual(['s-1', 'visa', 'todas'])
  expect(Object.fromEntries(requests.at(-1)?.query ?? [])).toMatchObject(company)
  await button(/^En espera y sin cruzar/).click()
  await expect.poll(lastParameters).toEqual(['s-1', 'visa', 'sin_cruzar'])
  await button('Lanús').click()
  await expect.poll(lastParameters).toEqual(['s-9', 'visa', 'sin_cruzar'])
})

test.each([
  ['Acreditaciones y atrasos', 654],
  ['Acreditaciones y atrasos', 366],
  ['Por sucursal', 654],
])('"%s" fits into %i pixels with all net amounts visible', async (view, width) => {
  const large = { bruto: 54_609_620, neto: 50_580_568.79, bruto_liquidado: 54_609_620, neto_liquidado: 50_580_568.79 }
  const d = sampleCollectionsData()
  const filas = d.filas.map((row) => ({ ...row, ...large }))
  const por_sucursal = d.por_sucursal.map((row) => ({ ...row, ...large, liquidaciones: 160, conciliadas: 123 }))
  await page.viewport(width, 1400)
  await renderScreen(<CollectionsWorkspace d={{ ...d, filas, por_sucursal }} preview />)
  await button(view).click()
  const table = () => document.querySelector('table')?.parentElement
  await expect.poll(() => (table()?.scrollWidth ?? 0) - (table()?.clientWidth ?? 0)).toBe(0)
  expect(table()?.textContent).toMatch(/50\.580\.568,79/)
})

test('figures that could not be refreshed stay visible with a message', async () => {
  fakeServer({ [LIST]: errorResponse(500, 'Base ocupada.') })
  const { cache } = await renderScreen(<CollectionsWorkspace d={sampleCollectionsData()} />)
  void cache.invalidateQueries()
  await expect
    .element(page.getByRole('alert'))
    .toMatchTextContent('No pudimos actualizar los datos. Estás viendo los últimos que teníamos. Base ocupada.')
  await expect.element(button(/^Llegó al banco/)).toBeVisible()
})
