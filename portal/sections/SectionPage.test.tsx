/*
 * Tests the section page in a real browser against a fake server, from filters and tabs to
 * templates, deletion and file import. Each test prepares stored settings or server responses,
 * opens the page with `openSection`, and then acts as a user would. Many checks compare the
 * complete list of requests for a widget, so a single superfluous or unfiltered request fails
 * them. Where a response must change during a test, the server gets a function that reads a
 * variable, and the test reassigns that variable before the next request.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { localStore } from '#base/storage.ts'
import type { SectionFacets, SectionRecord } from '#core/api/boardRecords.ts'
import { runCompanySwitch } from '#core/api/companySwitch.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { getSectionContext } from '#kit/sections/sectionContext.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { sampleWidget } from '#widgets/widgets.fixture.ts'
import { SectionPage } from './SectionPage.tsx'

/**
 * Without a `pestana`, a widget belongs to no single tab and is shown on all of them, like 'fijo'
 * below.
 */
const kpi = (id: string, pestana?: string) => ({ ...sampleWidget('kpi', id), id, pestana })
const SALES: SectionRecord = { id: 'v', titulo: 'Ventas', widgets: [kpi('a', 'Uno'), kpi('b', 'Dos'), kpi('fijo')] }
const platforms = (length: number) => Array.from({ length }, (_, at) => ({ valor: `p${at}`, nombre: `Red ${at}` }))
/**
 * Eight platforms are still shown as buttons; with nine they become a list. The dates limit which
 * months can be picked: May 2024 is the last.
 */
const FACETS: SectionFacets = { plataformas: platforms(8), datos_desde: '2023-01-10', datos_hasta: '2024-05-20' }

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

/**
 * The entries in `responses` are spread last and so replace the defaults for the same request. The
 * wide viewport is set again on each call, because a test may have narrowed it.
 */
async function openSection(responses: Record<string, object> = {}, at = '/s/v', cache?: QueryClient) {
  await page.viewport(1400, 900)
  const requests = fakeServer({
    'GET /api/auth/me': { username: 'ana' },
    'GET /api/board': [SALES],
    'GET /api/sections/v/filtros': FACETS,
    ...Object.fromEntries(SALES.widgets.map(({ id }) => [`GET /api/widgets/${id}/data`, { valor: 1 }])),
    ...responses,
  })
  const screen = await renderScreen(
    <>
      <SectionPage />
      <ConfirmDialogHost />
    </>,
    { at, route: '/s/:id', cache },
  )
  // Returns the query strings of one widget in the order of the requests. A request without
  // filters appears as '', which differs from no request at all.
  const widgetQueries = (id: string) =>
    requests.filter(({ path }) => path === `/api/widgets/${id}/data`).map(({ query }) => String(query))
  return { ...screen, widgetQueries, requests }
}

test('each tab has its own filters, and no widget is requested without them or with those of another tab', async () => {
  localStore.set('brivok.pestana.v', 'Dos')
  localStore.setJson('brivok.filtros.v.vista.Dos', { plataforma: 'p3' })
  // The address names a tab that does not exist, so the stored tab 'Dos' has to be opened.
  // `corrida` is a parameter unrelated to tabs, which must survive the tab change below.
  const { widgetQueries, router } = await openSection({}, '/s/v?vista=Borrada&corrida=7')
  await expect.element(button('Red 3')).toHaveAttribute('aria-pressed', 'true')
  // `fill` enters the text at once. On a busy machine, real typing may pause long enough to start a search.
  await page.getByRole('searchbox').fill('visa ')
  // The first request already carries the stored platform, so nothing was requested before the
  // filters were known. The search text is trimmed for the request only: the field keeps its
  // trailing space, or the user could not go on to a second word.
  await expect.poll(() => widgetQueries('b')).toEqual(['plataforma=p3', 'buscar=visa&plataforma=p3'])
  await expect.element(page.getByRole('searchbox')).toHaveValue('visa ')
  expect(getSectionContext('v').contexto, 'what the assistant is told').toBe('Filtros: Red 3 · visa')

  await page.getByRole('tab', { name: 'Uno' }).click()
  await expect.poll(() => widgetQueries('a')).toEqual([''])
  // 'fijo' is visible on both tabs. It was requested with each filter of 'Dos' and then once
  // without filters for 'Uno'.
  expect(widgetQueries('fijo')).toEqual([...widgetQueries('b'), ''])
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
  // Changing tabs replaces the history entry, so the back button leaves the section instead of
  // going through its tabs.
  expect(router.state).toMatchObject({ historyAction: 'REPLACE', location: { search: '?vista=Uno&corrida=7' } })

  await page.getByRole('tab', { name: 'Dos' }).click()
  await button('Limpiar').last().click()
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
  expect(localStore.getJson('brivok.filtros.v.vista.Dos')).toBeFalsy()
  // After clearing, the focus has to be inside the filter section. On the document body, `closest`
  // would find no section and the check would fail.
  expect(document.activeElement?.closest('section')?.ariaLabel).toMatch(/^Filtros/)
})

test('only a form of the tab that the user leaves needs a confirmation', async () => {
  const objeto = { clave: 'viajes', nombre: 'Viaje', campos: [{ clave: 'nota', nombre: 'Nota', tipo: 'numero' }] }
  const form = (id: string, pestana?: string) => ({ ...sampleWidget('formulario', id), id, pestana })
  // Unlike the default user, this one has the permission to edit data.
  await openSection({
    'GET /api/auth/me': { username: 'ana', acceso: { permisos: ['editar_datos'] } },
    'GET /api/board': [{ ...SALES, widgets: [form('fijo'), form('a', 'Uno'), kpi('b', 'Dos')] }],
    'GET /api/widgets/fijo/data': { objeto },
    'GET /api/widgets/a/data': { objeto },
  })
  // Both forms have a field named 'Nota', so it is looked up within its own card.
  const note = (card: string) => page.getByRole('group', { name: card, exact: true }).getByLabelText('Nota')
  const tab = (name: string) => page.getByRole('tab', { name })
  await note('fijo').fill('1')
  // 'fijo' has unsaved input but stays on screen in both tabs, so neither click may ask for a
  // confirmation.
  await tab('Dos').click()
  await tab('Uno').click()
  await note('a').fill('2')
  // Selecting the tab that is already open leaves no form, so nothing may be asked although 'a'
  // now has unsaved input. The next click does leave it.
  await tab('Uno').click()
  await tab('Dos').click()
  await button('Cancelar').click()
  await expect.element(note('a')).toHaveValue('2')
  await tab('Dos').click()
  await button('Descartar cambios').click()
  await expect.element(note('a')).not.toBeInTheDocument()
  // Discarding concerns only the form that disappears; the input in 'fijo' is kept.
  await expect.element(note('fijo')).toHaveValue('1')
})

test('a month can be picked with the keyboard within the loaded data, and the focus returns', async () => {
  const { widgetQueries } = await openSection()
  await expect.element(button('Red 3')).toBeVisible()
  // Focused without a click, so that the picker is opened and used by keyboard alone.
  button(/^Mes: /)
    .element()
    .focus()
  await userEvent.keyboard('{Enter}')
  // The data ends on 2024-05-20: June is the first month without any, and 2025 has none.
  await expect.element(button('Jun')).toBeDisabled()
  await expect.element(button('Año siguiente')).toBeDisabled()
  await userEvent.keyboard('{ArrowDown}{ArrowLeft}{Enter}')
  await expect.element(button(/^Mes: Mar.*2024/)).toHaveFocus()
  // A picked month is sent as a range from its first to its last day.
  await expect.poll(() => widgetQueries('a').at(-1)).toBe('periodo=rango&desde=2024-03-01&hasta=2024-03-31')

  await button('Quitar mes').click()
  await page.viewport(390, 800)
  await page.getByRole('combobox', { name: 'Período' }).click()
  await page.getByRole('option', { name: 'Elegir fechas' }).click()
  // The fields start with the limits of the data: 2023-01-10 is shown as 10/01/2023. The narrow
  // viewport checks that the second field still fits completely.
  await expect.element(page.getByLabelText('Desde')).toHaveValue('10/01/2023')
  await expect.element(page.getByLabelText('Hasta')).toBeInViewport({ ratio: 1 })
  await expect.element(page.getByText(/incluye todos los datos/)).toBeVisible()
})

test('a month entered as two dates stays two dates, even after a reload, until a month is picked', async () => {
  // The stored range is exactly March, which the page offers as a month at first. April, entered
  // below, is a complete month too, so the dates alone cannot tell which of the two ways the user
  // chose.
  localStore.setJson('brivok.filtros.v.vista.Uno', { periodo: 'rango', desde: '2024-03-01', hasta: '2024-03-31' })
  const { widgetQueries, unmount } = await openSection()
  const [from, until] = [page.getByLabelText('Desde'), page.getByLabelText('Hasta')]
  await page.getByRole('combobox', { name: 'Período' }).click()
  await page.getByRole('option', { name: 'Elegir fechas' }).click()
  await from.fill('01/04/2024')
  await until.fill('30/04/2024')
  await expect.poll(() => widgetQueries('a').at(-1)).toBe('periodo=rango&desde=2024-04-01&hasta=2024-04-30')
  await unmount()
  // Opens the page anew with the same browser storage. `from` still works, because a locator
  // searches the page each time it is used.
  await openSection()
  await expect.element(from).toHaveValue('01/04/2024')
  await button(/^Mes: /).click()
  await button('Mar').click()
  await expect.element(from).not.toBeInTheDocument()
})

test('nine platforms are shown as a list, and a stored platform that no longer exists is not shown as "all"', async () => {
  // 'Cabal' is not among p0 to p8. It must remain visible, since showing "all" would hide that a
  // filter is set.
  localStore.setJson('brivok.filtros.v.vista.Uno', { plataforma: 'Cabal' })
  await openSection({ 'GET /api/sections/v/filtros': { plataformas: platforms(9) } })
  await expect.element(page.getByRole('combobox', { name: 'Entidad' })).toHaveTextContent('Cabal')
})

test.each([
  ['a failure', errorResponse(500)],
  ['filters without their lists', () => ({ plataformas: null })],
])('a chosen platform that cannot be checked because of %s delays the widgets until a retry', async (_, response) => {
  localStore.setJson('brivok.filtros.v.vista.Uno', { plataforma: 'p3' })
  // The server calls whatever function this variable holds at the time of the request, so the
  // assignment below takes effect with the retry.
  let facets: () => unknown = response
  const { widgetQueries } = await openSection({ 'GET /api/sections/v/filtros': () => facets() })
  await expect.element(page.getByText('No pudimos cargar los filtros que elegiste para esta sección.')).toBeVisible()
  await expect.element(button('Excel (.xlsx, una hoja por gráfico)')).toHaveAttribute('aria-disabled', 'true')
  // Checked after the error message has appeared, when the request for the filters is already
  // settled. The final list then proves that no unfiltered request came before the retry.
  expect(widgetQueries('a')).toEqual([])
  facets = () => FACETS
  await button('Volver a intentar').click()
  await expect.poll(() => widgetQueries('a')).toEqual(['plataforma=p3'])
})

test('a section counts as missing only after the board was refetched, and not if that failed', async () => {
  // With a `staleTime` of one minute, the empty board set below counts as fresh and is not
  // refetched by default. The page has to ask for it itself before it calls the section missing.
  // Without retries the error appears at once.
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false, staleTime: 60_000 } } })
  cache.setQueryData(['board'], [])
  let board: () => unknown = errorResponse(500, 'Sin tablero.')
  const { router } = await openSection({ 'GET /api/board': () => board() }, '/s/v', cache)
  await expect.element(page.getByRole('alert').getByText('Sin tablero.')).toBeVisible()
  board = () => [SALES]
  await button('Volver a intentar').click()
  await expect.element(page.getByRole('heading', { name: 'Ventas' })).toBeVisible()
  // This time the board was loaded successfully and does not contain the section, so the message
  // about a missing section is right.
  await router.navigate('/s/otra')
  await expect.element(page.getByText(/No encontramos esta sección/)).toBeVisible()
})

test('the description of a template is typed only once, even if saving it fails', async () => {
  await openSection({ 'POST /api/templates': errorResponse(409, 'Ya hay una igual.') })
  // Can be defined before the dialog exists, and finds the new one when it is opened a second
  // time.
  const purpose = page.getByRole('dialog').getByRole('textbox')
  const ask = async () => {
    await button('Opciones de la sección').click()
    await page.getByRole('menuitem', { name: 'Guardar como plantilla' }).click()
  }
  await ask()
  await purpose.fill('Ver las ventas')
  await button('Guardar plantilla').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ya hay una igual.')
  await ask()
  await expect.element(purpose).toHaveValue('Ver las ventas')
})

test('a rejected deletion shows its error; an accepted one leads to the start page', async () => {
  const board = [SALES]
  let response: () => unknown = errorResponse(500, 'Probá más tarde.')
  const { router } = await openSection({ 'GET /api/board': board, 'DELETE /api/sections/v': () => response() })
  async function remove() {
    await button('Opciones de la sección').click()
    await page.getByRole('menuitem', { name: 'Eliminar sección' }).click()
    await button('Confirmar').click()
  }
  await remove()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Probá más tarde.')
  // Empties the same array that the fake server was given for the board, so the section is gone
  // from it once the deletion is accepted.
  response = () => board.splice(0)
  await remove()
  // The address of the deleted section is replaced, so the back button does not lead to it.
  await expect.poll(() => router.state).toMatchObject({ historyAction: 'REPLACE', location: { pathname: '/' } })
})

test('a file is not imported into another company if the company is switched while the file is being read', async () => {
  const imports = [{ titulo: 'Importar ventas' }]
  const { container, requests } = await openSection({ 'GET /api/sections/v/imports': { imports } })
  await expect.element(button('Importar ventas')).toBeVisible()
  // Keeps the reading of the file pending until `content.resolve`, so that the company switch is
  // sure to happen in between.
  const content = Promise.withResolvers<ArrayBuffer>()
  vi.spyOn(File.prototype, 'arrayBuffer').mockReturnValue(content.promise)
  // A `FileList` cannot be constructed directly; a `DataTransfer` provides one.
  const chosen = new DataTransfer()
  chosen.items.add(new File(['fecha;total'], 'ventas.csv'))
  const input = container.querySelector<HTMLInputElement>('input[type=file]')
  Object.assign(input ?? {}, { files: chosen.files })
  // Setting `files` from a script fires no event. It has to bubble, because React listens at the
  // root of its tree.
  input?.dispatchEvent(new Event('change', { bubbles: true }))
  await runCompanySwitch(async () => {})
  content.resolve(new Uint8Array([65]).buffer)
  await expect.element(page.getByRole('alert')).toMatchTextContent('Cambiaste de empresa')
  // The alert alone would not prove that nothing was sent, so the requests are checked as well.
  expect(requests.filter(({ method }) => method === 'POST')).toEqual([])
})
