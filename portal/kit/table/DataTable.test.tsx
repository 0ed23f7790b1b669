/*
 * Tests the table in a real browser, since focus, text selection, scrolling and layout decide much
 * of its behavior. Most tests render the same one-column table with a few props changed and
 * compare the texts of its body rows, in document order, with the expected ones. `sortRows` is
 * also tested directly, and the last test covers the percentage chips of another component.
 */
import type { ComponentProps } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { PercentChanges } from '../page/StatTile.gallery.tsx'
import { DataTable } from './DataTable.tsx'
import { sortRows } from './sortRows.ts'

type Cell = string | number | null
/**
 * A row is its own cell content and sort value, so the rendered text tells which row it is.
 */
const column = { key: 'name', header: 'Nombre', render: (row: Cell) => row, sort: (row: Cell) => row }
const table = (props: Partial<ComponentProps<typeof DataTable<Cell>>>) => (
  <DataTable columns={[column]} rows={['b', 'c', 'a']} rowKey={String} {...props} />
)
/**
 * Rows without text are left out, which drops the placeholders for lines that are not rendered and
 * the details that contain only a field.
 */
const renderedRows = () => [...document.querySelectorAll('tbody tr')].map((row) => row.textContent).filter(Boolean)
const header = page.getByRole('button', { name: 'Nombre' })

// Texts made of digits compare as numbers, so 9 comes before 10. Empty values stay last in both
// directions, in the order in which they came. `Arbol` ranks after `abeja`, although capitals have
// lower character codes.
test.for<[Cell[], 'asc' | 'desc', Cell[]]>([
  [['', '10', null, '9'], 'asc', ['9', '10', '', null]],
  [['', '9', '10'], 'desc', ['10', '9', '']],
  [['árbol', 'Arbol', 'abeja'], 'desc', ['árbol', 'Arbol', 'abeja']],
  [[0.5, -2, 0.25, -10], 'asc', [-10, -2, 0.25, 0.5]],
])('%j sorted %s', ([rows, dir, sorted]) => {
  expect(sortRows(rows, [column], { key: 'name', dir })).toEqual(sorted)
})

test('clicks on a header sort ascending, descending and not at all, unless the caller sorts', async () => {
  const screen = await render(table({}))
  for (const order of ['abc', 'cba', 'bca']) {
    await header.click()
    expect(renderedRows().join('')).toBe(order)
  }
  // With `onSort`, the rows stay as passed, here `bca`. The click only asks for the direction that
  // follows the passed one, and `aria-sort` keeps showing the passed one.
  const onSort = vi.fn()
  await screen.rerender(table({ onSort, sortState: { key: 'name', dir: 'asc' } }))
  await header.click()
  expect([renderedRows().join(''), onSort.mock.calls]).toEqual(['bca', [[{ key: 'name', dir: 'desc' }]]])
  expect(document.querySelector('th')?.ariaSort).toBe('ascending')
})

test('with four groups, all start closed, and only visible rows are numbered', async () => {
  const columns = [column, { key: 'place', header: 'N.º', render: (_: Cell, index: number) => `#${index}` }]
  const group = {
    by: (row: Cell) => String(row).slice(1),
    subtotal: (rows: Cell[]) => ({ place: `=${rows.join('+')}` }),
  }
  await render(table({ columns, group, rows: ['1a', '2b', '3c', '4', '5b'] }))
  await page.getByRole('button', { name: 'b 2' }).click()
  // A group row reads as name, count and subtotal: `b2=2b+5b`. The record `2b` has number 0
  // although `1a` precedes it, because `1a` is in a closed group. The record `4` has an empty
  // group name, shown as a dash.
  expect(renderedRows()).toEqual(['a1=1a', 'b2=2b+5b', '2b#0', '5b#1', 'c1=3c', '—1=4'])
})

test('a row opens by click and by key, but not by keys pressed in a field inside it', async () => {
  const onRowClick = vi.fn()
  await render(table({ onRowClick, columns: [{ key: 'note', header: 'Nota', render: () => <input /> }] }))
  // Enter is held for three key presses but opens `b` once. The first space goes into the field of
  // `b` and opens nothing, the second opens `c` from its focused row. The arrow key then moves on
  // to `a`.
  await userEvent.keyboard('{Tab}{Enter>3/}{Tab} {Tab} {ArrowDown}{Enter}')
  await page.getByRole('row').last().click()
  expect(onRowClick.mock.calls.flat()).toEqual(['b', 'c', 'a', 'a'])
})

test('selecting text to copy it opens no row, but a click during which the pointer moves a little does', async () => {
  const onRowClick = vi.fn()
  await render(table({ onRowClick, rows: ['30-71234567-1', 'c'] }))
  const [text, next] = [page.getByText('30-71234567-1'), page.getByText('c', { exact: true })]
  await userEvent.dragAndDrop(text, text, { sourcePosition: { x: 12, y: 10 }, targetPosition: { x: 70, y: 10 } })
  expect(getSelection()?.toString()).not.toBe('')
  expect(onRowClick).not.toHaveBeenCalled()
  // Besides opening `c`, this click ends the selection, which could otherwise affect the next
  // drag. That one covers 6 pixels instead of 58 and counts as a click.
  await next.click()
  await userEvent.dragAndDrop(text, text, { sourcePosition: { x: 12, y: 10 }, targetPosition: { x: 18, y: 10 } })
  expect(onRowClick.mock.calls.flat()).toEqual(['c', '30-71234567-1'])
})

test('records with the same key leave no row behind when others replace them', async () => {
  // The table has to tell these rows apart itself: their React keys become `x`, `x 1` and `x 2`.
  const screen = await render(table({ rows: ['x', 'y', 'z'], rowKey: () => 'x' }))
  await screen.rerender(table({ rows: ['a'] }))
  expect(renderedRows()).toEqual(['a'])
})

test('text typed in the details of a row survives however far the row moves, and is gone when another row opens', async () => {
  const rows = Array.from({ length: 30 }, (_, number) => number)
  const opened = { key: '3', detail: () => <input aria-label="Importe" /> }
  const screen = await render(table({ rows, opened }))
  const field = page.getByLabelText('Importe')
  await field.fill('77')
  // Reversing moves row 3 to index 26, from the first block of 12 lines to the third, so React
  // cannot keep its elements. The digit typed next reaches the field only if the focus survives
  // too.
  await screen.rerender(table({ rows: rows.toReversed(), opened }))
  expect(renderedRows().indexOf('3')).toBeGreaterThan(20)
  await userEvent.keyboard('7')
  await expect.element(field).toHaveValue('777')
  await screen.rerender(table({ rows, opened: { ...opened, key: '4' } }))
  await expect.element(field).toHaveValue('')
})

// With a height, the table scrolls in its own box; without one, the page scrolls, and
// `onEndReached` must not be called.
test.for([300, undefined])(
  'of ten thousand rows only those near the viewport are rendered (height of the scroll box: %s)',
  async (maxHeight) => {
    const rows = Array.from({ length: 10_000 }, (_, number) => `fila ${number}`)
    const onEndReached = vi.fn()
    await render(table({ rows, maxHeight, label: 'Filas', onEndReached }))
    const box = maxHeight ? page.getByRole('region').element() : document.documentElement
    for (const [top, row] of [
      [5000 * 38, 5003],
      [box.scrollHeight, 9999],
    ]) {
      box.scrollTo({ top })
      await expect.element(page.getByText(`fila ${row}`)).toBeInViewport()
    }
    await expect.poll(() => renderedRows().length).toBeLessThan(150)
    expect(onEndReached.mock.calls.length > 0).toBe(Boolean(maxHeight))
    // The page outlives this test, so its scroll position is reset for the next one.
    box.scrollTo({ top: 0 })
  },
)

test('the row in which a selection begins stays rendered while the user scrolls on', async () => {
  await render(table({ rows: Array.from({ length: 300 }, (_, number) => number), maxHeight: 300, label: 'Filas' }))
  await expect.element(page.getByText('15', { exact: true })).toBeInTheDocument()
  // The first 12 lines are always rendered and would prove nothing. Row 15 is in the second block,
  // which scrolling away would normally remove.
  const row = page.getByText('15', { exact: true }).element()
  getSelection()?.selectAllChildren(row)
  const box = page.getByRole('region').element()
  box.scrollTo({ top: box.scrollHeight })
  await expect.element(page.getByText('299', { exact: true })).toBeInViewport()
  expect(row.isConnected).toBe(true)
})

test.for(['beforeprint', 'copy'])('a long table is complete in print and when it is copied (%s)', async (event) => {
  await render(table({ rows: Array.from({ length: 300 }, (_, number) => number) }))
  getSelection()?.selectAllChildren(document.body)
  document.dispatchEvent(new Event(event, { bubbles: true }))
  // Read without polling, because all rows must be there by the time the event has been handled.
  expect(renderedRows()).toHaveLength(300)
})

test('a change has a sign, is rounded, and is colored by whether it is good news', async () => {
  const { container } = await render(<PercentChanges />)
  // Pairs each text with its color, since the sign does not decide it: both −25 % and +30 % are
  // bad here.
  const chips = [...container.querySelectorAll('span')].map(
    (chip) => `${chip.textContent} ${chip.className.match(/text-(ok|bad|muted)/)?.[1]}`,
  )
  expect(chips).toEqual(['+5,1 % ok', '−25 % bad', '0 % muted', '— muted', '+30 % bad'])
})
