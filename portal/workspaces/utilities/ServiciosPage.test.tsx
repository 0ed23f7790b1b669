/*
 * Tests the utility bills page in a real browser against a fake server. Each test mounts the page
 * through `open`, which has a default response for each of the three routes and lets a test
 * replace single ones. The tests then act as a user would and check what is visible, which query
 * the list request carried or what the assistant is told. Since requests and context change after
 * a delay, those checks poll.
 */
import { beforeEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { UtilityBill, UtilitySummary } from '#core/api/billRecords.ts'
import { getSectionContext } from '#kit/sections/sectionContext.ts'
import { applyCompanySwitch } from '#kit/topbar/sessionChanges.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { openWithPermissions } from '#tests/support/openWithPermissions.tsx'
import { ServiciosPage } from './ServiciosPage.tsx'

/**
 * A string must match the whole name. A tile is found by a regular expression, because its name
 * also contains the amount.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

const GAS: UtilityBill = {
  empresa: 'gas',
  nombre: 'Gas del Sur',
  numero: '7-1',
  cliente: null,
  emision: null,
  vencimiento: null,
  estado: 'vencida',
  total: null,
}
/**
 * Listed from smallest to largest, with a credit balance first, so that the ranking has to reorder
 * them.
 */
const PROVIDERS = [
  { empresa: 'agua', nombre: 'Aguas', facturas: 1, total: -50 },
  { empresa: 'gas', nombre: 'Gas del Sur', facturas: 1, total: 2 },
  { empresa: 'luz', nombre: 'Luz', facturas: 2, total: 98 },
]
const NONE = { n: 0, total: 0 }
/**
 * The figures agree with each other: 3 and 1 bills make 4, 40 and 10 make 50, and so do the three
 * provider totals.
 */
const SUMMARY: UtilitySummary = {
  facturas: 4,
  total: 50,
  vencidas: { n: 3, total: 40 },
  por_vencer: { n: 1, total: 10 },
  vigentes: NONE,
  sin_dato: NONE,
  por_empresa: PROVIDERS,
}

/**
 * The list reports a total of 4 but contains one bill, which makes the page show the line
 * "Mostrando 1 de 4".
 */
const open = (responses = {}) =>
  openWithPermissions(<ServiciosPage />, [], {
    'GET /api/servicios/empresas': PROVIDERS,
    'GET /api/servicios/resumen': SUMMARY,
    'GET /api/servicios/facturas': { facturas: [GAS], total: 4 },
    ...responses,
  })

beforeEach(() => page.viewport(1280, 1000))

test('tile, drawer and search filter the list without any special permission, the assistant receives the filters, and a company switch clears the provider', async () => {
  const { requests, cache } = await open()
  // Looks up the latest list request at each call, so that polling sees requests sent after the
  // click.
  const lastQuery = () => requests.findLast(({ path }) => path.endsWith('/facturas'))?.query.toString()
  await expect.element(page.getByText('Mostrando 1 de 4')).toBeVisible()
  await expect.element(button(/^Por vencer.*\$\s10,00/)).toBeVisible()
  await button(/^Vencido.*\$\s40,00/).click()
  await page.getByRole('row', { name: /7-1/ }).click()
  await expect.element(page.getByRole('dialog').getByText('Sin importe')).toBeVisible()
  await button('Ver todas de este proveedor').click()
  await expect.poll(lastQuery).toBe('empresa=gas&estado=vencida')
  // The spaces around the 7 must not reach the query.
  await page.getByRole('searchbox').fill(' 7 ')
  await expect.poll(lastQuery).toBe('empresa=gas&estado=vencida&texto=7')
  // `JSON.stringify` escapes the quotes around the search text, hence the backslashes expected
  // below. Without a context it returns undefined, which is what the check after clearing relies
  // on.
  const assistantContext = () => JSON.stringify(getSectionContext('servicios').contexto)
  await expect.poll(assistantContext).toContain('Proveedor: Gas del Sur · Estado: Vencida · Búsqueda: \\"7\\"')

  // A second click on the pressed tile removes the state only; provider and search stay.
  await button(/^Vencido/).click()
  await expect.poll(lastQuery).toBe('empresa=gas&texto=7')
  // The provider filter is dropped on a company switch, while the search text survives it.
  await applyCompanySwitch(cache, 'norte')
  await expect.poll(lastQuery).toBe('texto=7')
  await button('Limpiar todo').click()
  await expect.poll(assistantContext).toBeUndefined()
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
})

test('a click opens the right one of two bills without a number', async () => {
  // The two bills differ only in their total. A key made of provider and number alone would be the
  // same for both and open the first.
  const facturas = [100, 200].map((total) => ({ ...GAS, numero: '', total }))
  await open({ 'GET /api/servicios/facturas': { facturas, total: 2 } })
  await page.getByRole('row', { name: /200/ }).click()
  await expect.element(page.getByRole('dialog').getByText(/200/)).toBeVisible()
})

test('the refresh button is disabled while refetching and keeps keyboard focus', async () => {
  // The handler reads this variable at each request, so the refetch can be given another response
  // than the first load.
  let response: unknown = { facturas: [GAS], total: 4 }
  const { requests } = await open({ 'GET /api/servicios/facturas': () => response })
  await expect.element(page.getByText('Mostrando 1 de 4')).toBeVisible()
  // Keeps the refetch pending until the test resolves it, so that the button can be checked in
  // between.
  const late = Promise.withResolvers()
  response = late.promise
  const refresh = button('Actualizar servicios')
  await refresh.click()
  await expect.element(refresh).toHaveAttribute('aria-disabled', 'true')
  // An `aria-disabled` button can still be focused and receive Enter, so the unchanged count shows
  // that the key press sent nothing.
  const requestCount = requests.length
  await userEvent.keyboard('{Enter}')
  await expect.element(refresh).toHaveFocus()
  expect(requests).toHaveLength(requestCount)
  late.resolve({ facturas: [], total: 0 })
  await expect.element(refresh).toHaveAttribute('aria-disabled', 'false')
})

test('a credit balance does not count in the shares of the ranking', async () => {
  await open()
  // The text of an entry ends in the amount directly followed by the share, as in "98,0098%". The
  // first two digits of the pattern consume the decimals, leaving "98%". The credit balance has no
  // share and gives undefined.
  const entries = () =>
    page
      .getByRole('listitem')
      .elements()
      .map(({ textContent }) => textContent.match(/\d\d(\d+%)$/)?.[1])
  await expect.poll(entries).toEqual(['98%', '2%', undefined])
})

test.for([
  ['an error response', errorResponse(403, 'No se pudo.')],
  ['a response without its list', { total: 0 }],
] as const)('%s is shown as an error, not as a company without bills', async ([, response]) => {
  await open({ 'GET /api/servicios/facturas': response })
  await expect.element(page.getByRole('alert').getByRole('button', { name: 'Volver a intentar' })).toBeVisible()
  // `elements()` does not wait, so this check is only meaningful after the alert has appeared.
  expect(page.getByText(/Todavía no hay facturas|Cargando facturas/).elements()).toEqual([])
})
