/*
 * Renders VisualizationView in a real browser and checks the SVG that Vega draws, the tooltips and
 * the table cells. Charts appear some time after the render, so the tests poll for marks before
 * they measure or hover. Most expectations rest on the shared ROWS and DESIGN, and the gallery
 * supplies the wider range of marks.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { Marks, Palettes } from './VisualizationView.gallery.tsx'
import { VisualizationView } from './VisualizationView.tsx'
// Load Vega here, so that its loading time does not count for a test.
import './renderChart.ts'

/**
 * The second row is missing values in two ways: margen is null and visto is absent. Both must end
 * up as a dash in the table.
 */
const ROWS = [
  { fecha: '2026-03-01', monto: 12_000.5, margen: 0.1234, visto: '2026-03-01T15:30:00Z' },
  { fecha: '2026-03-02', monto: 9000, margen: null },
]
const encoding = {
  x: { field: 'fecha', type: 'temporal', title: 'Día' },
  y: { field: 'monto', type: 'quantitative', title: 'Monto "neto"', format: 'money' },
  detail: { field: 'margen', type: 'quantitative', format: 'percent' },
}
const DESIGN = { layers: [{ mark: 'bar', encoding }] }

/**
 * Queries the document on each call, because a redraw may replace the paths.
 */
const bars = () => [...document.querySelectorAll('.mark-rect path')]

// The theme is set on the root element, outside the rendered tree, and would otherwise carry over
// into the next test.
afterEach(() => {
  delete document.documentElement.dataset.brivokTheme
})

test('a chart formats days and amounts for Buenos Aires, and follows the theme and its width', async () => {
  const { container } = await renderScreen(<VisualizationView design={DESIGN} rows={ROWS} title="Ventas" />)
  await expect.poll(bars).toHaveLength(2)
  expect(document.querySelector('.role-axis-label')?.textContent).toBe('01-03-202602-03-2026')
  for (const [index, text] of [
    'Día01-03-2026Monto "neto"12.000,50margen12,3%',
    'Día02-03-2026Monto "neto"9.000,00margen—',
  ].entries()) {
    await page.elementLocator(bars()[index] as Element).hover()
    await expect.element(page.getByRole('status')).toHaveTextContent(text)
  }

  // Notes after each batch of DOM changes whether the bars were gone. The final comparison with a
  // set of only false also fails if no change was seen at all, so it proves that redraws happened
  // and never left the chart empty.
  const emptied: boolean[] = []
  new MutationObserver(() => emptied.push(!bars().length)).observe(container, { childList: true, subtree: true })
  document.documentElement.dataset.brivokTheme = 'dark'
  await expect.poll(() => bars()[0]?.getAttribute('fill')).toBe('#c0b5ff')
  container.style.width = '500px'
  // This reads the width the SVG was drawn with. Its size on screen would shrink through the CSS
  // maximum width even without a redraw.
  await expect.poll(() => document.querySelector<SVGSVGElement>('svg.marks')?.width.baseVal.value).toBeLessThan(560)
  expect(new Set(emptied)).toEqual(new Set([false]))
})

test('a line shows its tooltip between two days, even near another line, and a value between gaps is visible', async () => {
  // March 4 follows a gap and has no later neighbor, so it is the one value that needs a dot. The
  // second line, at 7.25, runs just above the 7.
  const rows = [7, 7, null, 5].map((monto, index) => ({ fecha: `2026-03-0${index + 1}`, monto, meta: 7.25 }))
  const line = (y: object) => ({ mark: 'line', encoding: { x: encoding.x, y } })
  const layers = [line(encoding.y), line({ ...encoding.y, field: 'meta' })]
  await renderScreen(<VisualizationView design={{ layers }} rows={rows} title="Ventas" />)
  await expect.poll(() => document.querySelectorAll('.mark-symbol.role-mark path').length).toBe(1)
  const picture = document.querySelector('svg.marks') as Element
  const frame = picture.getBoundingClientRect()
  const drawn = picture.querySelector('.mark-line path')?.getBoundingClientRect() as DOMRect
  // Across the three days from March 1 to 4, 0.3 of the width is 0.9 days, so the pointer is
  // between two days but nearest to March 2. It is also 3 pixels above the line, not on it.
  const position = { x: drawn.left - frame.left + 0.3 * drawn.width, y: drawn.top - frame.top - 3 }
  await userEvent.hover(page.elementLocator(picture), { position })
  await expect.element(page.getByRole('status')).toHaveTextContent('Día02-03-2026Monto "neto"7,00')
})

test('a value between two months without one is visible, whatever the alphabet says', async () => {
  // In row order, Enero and Marzo stand alone, while Mayo and Junio are joined: two dots. In
  // alphabetical order Junio, Marzo and Mayo would be neighbors, leaving only Enero alone.
  const values = { Enero: 5, Febrero: null, Marzo: 7, Abril: null, Mayo: 6, Junio: 8 }
  const rows = Object.entries(values).map(([mes, monto]) => ({ mes, monto }))
  const layers = [{ mark: 'line', encoding: { x: { field: 'mes', type: 'nominal' }, y: encoding.y } }]
  await renderScreen(<VisualizationView design={{ layers }} rows={rows} title="Ventas" />)
  await expect.poll(() => document.querySelectorAll('.mark-symbol.role-mark path').length).toBe(2)
})

test('every mark and palette renders', async () => {
  await renderScreen([<Marks key="marks" />, <Palettes key="palettes" />])
  // Four cards from Marks and three from Palettes.
  await expect.poll(() => document.querySelectorAll('svg.marks').length).toBe(7)
})

test('a design without layers shows an error as a chart, but its rows can still be listed', async () => {
  await renderScreen(
    <>
      <VisualizationView design={{}} rows={ROWS} title="Ventas" />
      <VisualizationView design={{}} rows={ROWS} title="Sin diseño" asTable />
      <VisualizationView design={DESIGN} rows={ROWS} title="Con diseño" asTable />
    </>,
  )
  await expect.element(page.getByRole('alert')).toMatchTextContent('No pudimos representar este gráfico.')
  // The first two rows come from the table without a design, so 0.1234 stays a plain number. With
  // DESIGN it becomes a percentage and amounts get two decimals. The visto column is listed
  // although no channel uses it, and 15:30 UTC reads 12:30 in Buenos Aires.
  expect(
    [...document.querySelectorAll('tbody tr')].map((row) => [...row.children].map((cell) => cell.textContent)),
  ).toEqual([
    ['01/03/2026', '12.000,5', '0,1234', '01/03/2026 12:30'],
    ['02/03/2026', '9.000', '—', '—'],
    ['01/03/2026', '12.000,50', '12,34 %', '01/03/2026 12:30'],
    ['02/03/2026', '9.000,00', '—', '—'],
  ])
})
