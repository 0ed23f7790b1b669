/*
 * Tests the checks workspace in a real browser page, through the buttons, cells and texts that a
 * user meets. Tests of layout and figures render it in preview from fixture data. Those about
 * filters and failures use a fake server and compare the query of its latest request. Where the
 * surrounding section changes its filters, a store outside the component plays that part.
 */
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ChecksWorkspace } from './ChecksWorkspace.tsx'
import { ALL_BADGES, sampleCheck, sampleCheckDetail, sampleChecksData } from './checks.fixture.ts'

const LIST = 'GET /api/checks-workspace'
const DETAIL = 'GET /api/checks-workspace/detail'
const ONE = sampleChecksData([sampleCheck(1)])
/**
 * With exact, a string must be the whole accessible name, so 'CC' can't match a longer label.
 * Regular expressions are anchored in the tests where it matters.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * Reads the page once and doesn't wait, so call it inside expect.poll or after an awaited check.
 */
const textsOf = (selector: string) => [...document.querySelectorAll(selector)].map((cell) => cell.textContent)

// Sets the same window size before each test, because the columns depend on the available width.
beforeEach(() => page.viewport(1280, 1000))

// The pattern takes the text between the year and "Emisión" in the first cell: "2026 HoyEmisión"
// gives "Hoy", and a cell without a badge gives an empty string. A cell that doesn't match at all
// gives undefined and fails the comparison.
test('only unpaid checks that are due within a week have a badge, and a total is 0 only if there are no checks', async () => {
  await renderScreen(<ChecksWorkspace preview d={ALL_BADGES} />)
  await expect
    .poll(() => textsOf('tbody td:first-child').map((text) => /2026 (.*)Emisión/.exec(text)?.[1]))
    .toEqual(['Vencido 3d', 'Hoy', 'En 7d', '', '', ''])
  await expect.element(button(/^Activos en cartera.*— 6 cheques · 4 CPD$/)).toBeVisible()
  await expect.element(button(/^Vencen en 7 días.*— 2 próximos$/)).toBeVisible()
  await expect.element(button(/^Pendientes de aceptación.*0,00/)).toBeVisible()
  expect(button('Recib. y emit.').query()).toBeNull()
})

// 152 received and 108 issued checks can't be parts of a single active one. The pattern for the
// first card ends right after "1 cheque", so any further count would fail it.
test('if the server counts the whole portfolio, its numbers are not shown as parts of the active checks', async () => {
  const data = sampleChecksData([sampleCheck(1)])
  const counts = { recibidos_n: 152, emitidos_n: 108 }
  const sums = { activos_importe: 30, vencen_7d_importe: 20, pendientes_importe: 40, rechazados_importe: 50 }
  await renderScreen(<ChecksWorkspace preview d={{ ...data, resumen: { ...data.resumen, ...counts, ...sums } }} />)
  await expect.element(button(/^Activos en cartera.*\$\s30,00 1 cheque$/)).toBeVisible()
  await expect.element(button(/^Pendientes de aceptación.*\$\s40,00/)).toBeVisible()
  await expect.element(button(/^Rechazados.*\$\s50,00/)).toBeVisible()
  await expect.element(button(/^Vencen en 7 días.*\$\s20,00 2 próximos$/)).toBeVisible()
})

test.each([360, 570, 660, 720, 910, 1050])(
  'a list of %i pixels shows its amounts without scrolling sideways',
  async (width) => {
    // A large amount, a long status and a check 120 days overdue make the cells wide, so a column
    // that doesn't shrink shows up as overflow.
    const wide = {
      dias_para_vencer: -120,
      importe: 218_000_000,
      estado_raw: 'Pendiente de aceptación',
      numero: '11509743',
    }
    await renderScreen(
      <div style={{ width }}>
        <ChecksWorkspace preview d={sampleChecksData([sampleCheck(1, wide)])} />
      </div>,
    )
    // The table is looked up again on each poll, since a new render may have replaced it. A
    // difference of 0 means that nothing extends past the visible box.
    const box = () => page.getByRole('table').element().parentElement as HTMLElement
    await expect.poll(() => box().scrollWidth - box().clientWidth).toBe(0)
  },
)

test("all filters are part of the request and survive a change of the section's period, which closes the open row", async () => {
  const requests = fakeServer({ [LIST]: ONE, [DETAIL]: sampleCheckDetail() })
  // Only requests with an orden count, so a request without one, such as a detail might be, isn't
  // mistaken for the list query. Before the first request the result is an empty object.
  const lastQuery = () => Object.fromEntries(requests.findLast(({ query }) => query.has('orden'))?.query ?? [])
  const filters = createStore<SectionFilters>({ sociedad: 'insumos' })
  // The widget reads the store, so filters.set renders it again with new props, as a change in the
  // section would, while its own state is kept.
  const Widget = () => <ChecksWorkspace d={ONE} filtros={useStore(filters)} />
  await renderScreen(<Widget />)

  // The spaces are deliberate: the request must carry the trimmed text, while the field keeps what
  // was typed.
  await page.getByRole('searchbox').fill(' 1234 ')
  await button(/^Rechazados \/ caducados/).click()
  await expect.poll(lastQuery).toMatchObject({ estado: 'pagados', buscar: '1234' })
  await button(/^Por estado/).click()
  await page
    .getByRole('cell', { name: /^En custodia/ })
    .first()
    .click()
  await expect.element(button('Quitar filtro de estado: En custodia')).toBeVisible()
  await expect.element(button('Todos 1')).toHaveAttribute('aria-pressed', 'false')
  await expect.element(page.getByRole('searchbox')).toHaveValue(' 1234 ')
  await button('Entidad').click()
  await button('Ver detalle de 1').click()
  await expect.element(page.getByText('Suc. 12')).toBeVisible()

  filters.set({ sociedad: 'insumos', periodo: '90d', mes: '2025-01' })
  // toEqual compares the whole query, so a lost filter and an unexpected extra parameter both
  // fail. The order by banco comes from the click on "Entidad".
  await expect.poll(lastQuery).toEqual({
    periodo: '90d',
    sociedad: 'insumos',
    mes: '2025-01',
    estado: 'todos',
    estado_raw: 'En custodia',
    tipo: 'todos',
    direccion: 'todos',
    buscar: '1234',
    orden: 'banco',
    dir: 'asc',
    pagina: '1',
    limite: '50',
  })
  await expect.element(button('Ver detalle de 1')).toHaveAttribute('aria-expanded', 'false')

  // Choosing a status button removes the status picked in the table. The agenda starts from the
  // section's month, 2025-01, so one step back must request 2024-12.
  await button('Activos 1').click()
  await button('Agenda').click()
  await button('Anterior').click()
  await expect.poll(lastQuery).toMatchObject({ mes: '2024-12', estado: 'activos' })
  expect(lastQuery()).not.toHaveProperty('estado_raw')
})

test("the section's bank filter replaces a bank that was chosen in the table, and keeps the other filters", async () => {
  // clave and nombre differ on purpose: the cell is found by its name, but the request must send
  // the key.
  const galicia = { clave: 'Galicia', nombre: 'Banco Galicia', cantidad: 1, total: 10, pct_participacion: null }
  const amounts = { activos: 10, vencen_7d: null, pendientes: null, pagados: null, rechazados: null }
  const data = { ...ONE, por_banco: [{ ...galicia, ...amounts }] }
  const requests = fakeServer({ [LIST]: data })
  const lastQuery = () => Object.fromEntries(requests.at(-1)?.query ?? [])
  const filters = createStore<SectionFilters>({})
  const Widget = () => <ChecksWorkspace d={data} filtros={useStore(filters)} />
  await renderScreen(<Widget />)
  await button('CPD').click()
  await button(/^Por banco/).click()
  await page.getByRole('cell', { name: 'Banco Galicia' }).click()
  await expect.poll(lastQuery).toMatchObject({ plataforma: 'Galicia' })
  // Both filters use the parameter plataforma, so the newer one must win. The type chosen earlier
  // has to remain.
  filters.set({ plataforma: 'BBVA' })
  await expect.poll(lastQuery).toMatchObject({ plataforma: 'BBVA', tipo: 'CPD' })
})

test('if a filter fails, no other checks are shown or exported, and a check that failed to load can be requested again', async () => {
  // The fake server reads this flag at each request, so changing it later makes the next attempt
  // succeed.
  let works = false
  fakeServer({
    [LIST]: ({ query }) => (query.get('tipo') === 'todos' ? ONE : errorResponse(500, 'Sin respuesta.')()),
    [DETAIL]: () => (works ? sampleCheckDetail() : {}),
  })
  await renderScreen(<ChecksWorkspace d={ONE} />)
  await button('CC').click()
  await expect.element(page.getByRole('alert').getByText('Sin respuesta.')).toBeVisible()
  await expect.element(button('CSV')).toBeDisabled()
  // This looks for the name from the rows loaded before the filter, which must not stay visible
  // under an error. It runs once, after the alert has appeared.
  expect(document.body.textContent).not.toContain('Taller Sur')

  await button('Todos tipos').click()
  await button('Ver detalle de 1').click()
  await expect.element(page.getByText('No se pudo cargar el detalle de este cheque.')).toBeVisible()
  works = true
  await button('Volver a intentar').click()
  await expect.element(page.getByText('CPD · Pago diferido')).toBeVisible()
})

test('the chart shows the last 18 months and the table all of them, and the choice to hide the chart is remembered', async () => {
  // The stored choice must be set before rendering, so that the workspace starts with the chart
  // hidden.
  localStorage.setItem('brivok:checks:showChart', '0')
  await renderScreen(<ChecksWorkspace preview d={ONE} />)
  await button(/^Vencimientos/).click()
  await button('Mostrar gráfico').click()
  expect(localStorage.getItem('brivok:checks:showChart')).toBe('1')
  // February 2025 to July 2026 is 11 + 7 = 18 months. The table goes back to August 2024, which
  // makes 5 + 12 + 7 = 24 rows, newest first.
  await expect.element(page.getByLabelText(/feb 2025.+jul 2026/)).toBeVisible()
  const months = textsOf('tbody td:first-child')
  expect([months.length, months[0], months.at(-1)]).toEqual([24, 'jul 2026', 'ago 2024'])
})
