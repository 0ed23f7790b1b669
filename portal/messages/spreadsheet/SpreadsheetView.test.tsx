import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { CellStyle, SheetData } from '#core/api/fileRecords.ts'
import { SpreadsheetView } from './SpreadsheetView.tsx'
import { createNumberedRows, createSheet, createSheetRow } from './sheets.fixture.ts'

const view = (hojas: SheetData[], estilos: CellStyle[] = [], compact = false) => (
  <div style={{ width: 600 }}>
    <SpreadsheetView data={{ hojas, estilos }} nombre="Libro" compact={compact} />
  </div>
)
const scroller = () => page.getByRole('region', { name: 'Libro' }).element()
const textAt = (text: string) => page.getByText(text, { exact: true })
const cell = (text: string) => textAt(text).element().closest('td') as HTMLTableCellElement
const renderedRows = () => [...document.querySelectorAll('tbody tr[aria-rowindex]')]

function positionInView(text: string) {
  const [own, frame] = [cell(text).getBoundingClientRect(), scroller().getBoundingClientRect()]
  return [own.left - frame.left, own.top - frame.top].map(Math.round)
}

test('rows have the heights from the file, even if they are empty, and cells have their styles', async () => {
  const figures = {
    r: 2,
    h: 30,
    c: [
      { t: 'Un texto largo que pide muchos renglones', s: 0 },
      { t: '12,50', n: true },
    ],
  }
  await render(
    view(
      [createSheet([createSheetRow(1, 'Título'), figures, createSheetRow(7, 'Fin')], { cuadricula: false })],
      [{ w: true, b: true, bg: 'FF0000', sz: 15, bb: '0000FF' }],
    ),
  )
  expect(renderedRows().map((row) => row.getBoundingClientRect().height)).toEqual([20, 30, 20, 20, 20, 20, 20])
  await expect
    .element(cell('12,50'))
    .toHaveStyle({ textAlign: 'right', verticalAlign: 'bottom', borderBottomWidth: '0px' })
  await expect
    .element(cell('Un texto largo que pide muchos renglones'))
    .toHaveStyle({ fontWeight: '700', fontSize: '18px', backgroundColor: 'rgb(255, 0, 0)', borderBottomWidth: '1px' })
})

test('a merged range is one cell, also when it begins in a hidden column', async () => {
  const combinadas: SheetData['combinadas'] = [
    [2, 2, 3, 3],
    [4, 1, 4, 2],
  ]
  await render(view([createSheet(createNumberedRows(4, 4), { anchos: [100, 0, 100, 100], combinadas })]))
  expect(
    renderedRows().map((row) =>
      [...row.querySelectorAll('td')].map((td) => `${td.textContent} ${td.rowSpan}×${td.colSpan}`),
    ),
  ).toEqual([['1:0 1×1', '1:2 1×1', '1:3 1×1'], ['2:0 1×1', '2:2 2×2'], ['3:0 1×1'], ['4:0 1×1', '4:1 1×1', '4:3 1×1']])
})

test('frozen panes stay while the rest scrolls, without a gap for a hidden column', async () => {
  const anchos = [80, 0, 60, ...Array<number>(10).fill(100)]
  const filas = createNumberedRows(400, 13).map((row) => (row.r === 1 ? { ...row, h: 40 } : row))
  await render(view([createSheet(filas, { anchos, congeladas: { filas: 2, columnas: 3 } })]))
  scroller().scrollTo(200, 4000)
  await expect.element(textAt('205:6')).toBeInTheDocument()
  expect(['1:0', '2:2', '205:2', '205:6'].map(positionInView)).toEqual([
    [44, 22],
    [124, 62],
    [124, 122],
    [284, 122],
  ])
})

test('a title merged across frozen and scrolling columns stays below its row number and above the scrolling rows', async () => {
  const sheet = createSheet(createNumberedRows(400, 9), {
    anchos: Array(9).fill(100),
    combinadas: [[1, 0, 1, 4]],
    congeladas: { filas: 1, columnas: 1 },
  })
  await render(view([sheet]))
  scroller().scrollTo(200, 4000)
  await expect.element(textAt('205:6')).toBeInTheDocument()
  const { left, top } = scroller().getBoundingClientRect()
  expect([20, 90].map((x) => document.elementFromPoint(left + x, top + 32)?.textContent)).toEqual(['1', '1:0'])
})

test('in a very long sheet, a cell in row 1,000,000 can be reached, and only visible rows are rendered', async () => {
  await render(
    view([
      createSheet([createSheetRow(1, 'Arriba'), createSheetRow(1_000_000, 'Abajo')], {
        combinadas: [[2, 1, 999_999, 2]],
      }),
    ]),
  )
  await expect.element(textAt('Arriba')).toBeInViewport()
  expect(renderedRows().length).toBeLessThan(100)
  scroller().scrollTo(0, scroller().scrollHeight)
  await expect.element(textAt('Abajo')).toBeInViewport()
  expect(renderedRows().length).toBeLessThan(100)
})

test.each([
  [500, false, 'Se muestran las primeras 500 de 12.000 filas.'],
  [499, false, undefined],
  [500, true, undefined],
])('the note for %i rows of 12,000, compact: %s', async (rows, compact, note) => {
  const { container } = await render(
    view([createSheet(createNumberedRows(rows), { total: { filas: 12_000, columnas: 3 } })], [], compact),
  )
  expect(container.textContent.match(/Se muestran.*?filas\./)?.[0]).toBe(note)
  expect(renderedRows().length === 16).toBe(compact)
})

test('the chosen tab shows its sheet, or the last sheet if there are fewer now', async () => {
  const sheets = ['Enero', 'Febrero', 'Marzo'].map((nombre) =>
    createSheet([createSheetRow(1, `Ventas de ${nombre}`)], { nombre }),
  )
  const screen = await render(view(sheets))
  await page.getByRole('tab', { name: 'Marzo' }).click()
  await expect.element(textAt('Ventas de Marzo')).toBeVisible()
  await screen.rerender(view(sheets.slice(0, 2)))
  await expect.element(textAt('Ventas de Febrero')).toBeVisible()
})
