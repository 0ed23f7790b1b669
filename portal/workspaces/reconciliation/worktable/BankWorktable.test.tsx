/*
 * Renders the worktable in a real browser and drives it with mouse and keyboard. `open` mounts a
 * host that owns the selection, the filter state and the rows, and copies their latest values into
 * one shared object on each render. The tests act on the page and then read that object, polling
 * where a render may still be pending. The last test renders nothing and checks how stored
 * settings are loaded.
 */
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { localStore } from '#base/storage.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import type { Movements } from '../movements.ts'
import { sampleRunMovement } from '../samples.fixture.ts'
import { BankWorktable } from './BankWorktable.tsx'
import { defaultWorktablePrefs, loadWorktablePrefs } from './worktablePrefs.ts'
import { emptyWorktableState } from './worktableState.ts'

const KEY = 'sur:ana:banco:banco'
/**
 * Row 5 alone belongs to a group, so Enter opens a group there and toggles the selection on the
 * other rows.
 */
const ROWS = ['1', '2', '3', '4', '5'].map((id) =>
  sampleRunMovement('banco', id, 100, { grupo: id === '5' ? 'g' : null }),
)
const cell = (id: number) => page.getByRole('cell', { name: `banco ${id}`, exact: true })
/**
 * The match must be exact, since "Fecha" is also part of the filter button's name, "Filtrar
 * Fecha".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })

async function open({ disabled = false } = {}) {
  // Tests must read `now.ids` and `now.state` at the time of use, since each render overwrites
  // these properties. `setRows` does nothing until the first render replaces it.
  const now = { ids: '', state: emptyWorktableState(), onOpenGroup: vi.fn(), setRows: (_: Movements) => {} }
  function Host() {
    // This selected movement is on another page and on the other side, but has the same id as a row here.
    const [selected, onChange] = useState<Movements>([sampleRunMovement('contabilidad', '2', 1)])
    const [state, onStateChange] = useState(now.state)
    const [rows, setRows] = useState<Movements>(ROWS)
    // `ids` joins the selection in its own order and writes "B" for a movement of the other side,
    // so the initial value is "B".
    Object.assign(now, { state, setRows, ids: selected.map(({ lado, id }) => (lado === 'banco' ? id : 'B')).join('') })
    return (
      <BankWorktable
        selected={selected}
        onChange={onChange}
        state={state}
        onStateChange={onStateChange}
        disabled={disabled}
        rows={rows}
        total={5}
        loading={false}
        labels={{ banco: 'Galicia', contabilidad: 'Mayor' }}
        values={{ estado: ['Pendiente Pending', 'Conciliado Reconciled'] }}
        preferenceKey={KEY}
        onOpenGroup={now.onOpenGroup}
      />
    )
  }
  await renderScreen(<Host />)
  return now
}

test('the mouse selects rows as in a spreadsheet, and the checkbox in the header does not affect other pages', async () => {
  const now = await open()
  const all = page.getByRole('checkbox', { name: /todos/ })
  // Deselecting the page keeps "B", although row 2 has the same id. Control with Shift adds the
  // range from row 2 to row 4, while Shift alone replaces the whole selection, "B" included, with
  // the range from row 2 to row 1.
  const steps: Array<[() => Promise<void>, string]> = [
    [() => all.click(), 'B12345'],
    [() => all.click(), 'B'],
    [() => cell(2).click({ modifiers: ['Control'] }), 'B2'],
    [() => cell(4).click({ modifiers: ['Control', 'Shift'] }), 'B234'],
    [() => cell(1).click({ modifiers: ['Shift'] }), '12'],
    [() => page.getByRole('checkbox', { name: /banco 4/ }).click(), '124'],
    [() => cell(3).click(), '3'],
  ]
  for (const [act, ids] of steps) {
    await act()
    await expect.poll(() => now.ids).toBe(ids)
  }
})

test('all rows together are one tab stop, and the keyboard can select ranges and open a group', async () => {
  const now = await open()
  // Focusing the last handle makes its column the tab stop of the header, so the next Tab goes to
  // the rows.
  page.getByRole('separator').last().element().focus()
  // Space and Enter are held for an even number of key presses. If repeats also toggled, row 2
  // would end unselected and row 1 would end selected again.
  for (const [keys, ids] of [
    ['{Tab}{ArrowDown}{ >4/}', 'B2'],
    ['{ArrowDown}{ArrowDown}{Shift>} {/Shift}', 'B234'],
    ['{Escape}', ''],
    ['{Shift>}{ArrowUp}{Home}{/Shift}', '1234'],
    ['{Home}{Enter>2/}', '234'],
    ['{End}{Enter>2/}', '234'],
  ] as const) {
    await userEvent.keyboard(keys)
    await expect.poll(() => now.ids).toBe(ids)
  }
  expect(now.onOpenGroup.mock.calls).toEqual([['g']])
  await userEvent.keyboard('{Home}{Shift>}{Tab}{/Shift}')
  await expect.element(page.getByRole('separator').last()).toHaveFocus()
})

test('the header is three tab stops, and the arrow keys reach the buttons of every column', async () => {
  await open()
  await page.getByRole('checkbox', { name: /todos/ }).click()
  // From the checkbox, Tab reaches the sort button of Fecha. The first arrow goes to its filter
  // button and the second to the next column.
  await userEvent.keyboard('{Tab}{ArrowRight}{ArrowRight}')
  await expect.element(button('Descripción')).toHaveFocus()
  // Enter opens the last column's filter, so ArrowLeft belongs to its text field and must not move
  // focus in the header.
  await userEvent.keyboard('{End}{Enter}{ArrowLeft}{Escape}')
  await expect.element(button('Filtrar Estado')).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  await expect.element(page.getByRole('separator', { name: 'Ancho de Estado' })).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  await expect.poll(() => document.activeElement?.textContent).toContain('banco 1')
  // Three steps back pass the handle, the filter button and the sort button of Estado. Home then
  // goes to the first column.
  await userEvent.keyboard('{Shift>}{Tab}{Tab}{Tab}{/Shift}{Home}')
  await expect.element(button('Fecha')).toHaveFocus()
})

test('if the focused row is reconciled, focus moves to the row that replaces it', async () => {
  const now = await open()
  const expectFocusOn = (name: string) => expect.poll(() => document.activeElement?.textContent).toContain(name)
  cell(3).element().closest('tr')?.focus()
  // Rows 1, 4 and 5 remain. The search starts at the lost row 3 and goes down, so it finds row 4.
  now.setRows(ROWS.toSpliced(1, 2))
  await expectFocusOn('banco 4')
  // Row 4 was focused on a page of 1, 4 and 5. Neither 4 nor 5 is left, so the search turns
  // upwards and finds 1. Row 2 was not on that page and is no candidate.
  now.setRows(ROWS.slice(0, 2))
  await expectFocusOn('banco 1')
})

test('a disabled table reacts only to Escape', async () => {
  const now = await open({ disabled: true })
  await cell(1).click()
  await userEvent.keyboard(' {Shift>}{End}{/Shift}')
  expect(now.ids).toBe('B')
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => now.ids).toBe('')
})

test("keys typed into a filter's field do not control the menu, and values are sent exactly as the server wrote them", async () => {
  const now = await open()
  await button('Filtrar Estado').click()
  // The "c" after ArrowDown still lands in the field, which gives "conc". Two Tabs pass the first
  // value and reach the second, which Enter checks.
  await userEvent.keyboard('con{ArrowDown}c{Tab}{Tab}{Enter}{Escape}')
  await expect.element(button('Filtrar Estado (1)')).toHaveFocus()
  await button('Fecha').click()
  await button('Fecha').click()
  expect(now.state).toEqual({
    buscar: '',
    filtros: { estado: 'conc' },
    valores: { estado: ['Conciliado Reconciled'] },
    orden: { campo: 'fecha', direccion: 'asc' },
  })
  // The text and the value belong to one column and count as one filter. The button also removes
  // the sort order.
  await button('Limpiar filtros (1)').click()
  expect(now.state).toEqual({ buscar: '', filtros: {}, valores: {}, orden: null })
})

test('a column width can be typed digit by digit, and the column settings are stored', async () => {
  await open()
  await button('Columnas').click()
  const width = page.getByRole('textbox', { name: 'Ancho de Fecha' })
  await width.clear()
  // The field passes on 2, 25 and 250 in turn, so a correction of "2" must not replace the typed
  // text.
  await userEvent.keyboard('250')
  await button('Mover después: Fecha').click()
  await page.getByRole('menuitemcheckbox', { name: 'Estado' }).click()
  await userEvent.keyboard('{Escape}')
  page.getByRole('separator', { name: 'Ancho de Fecha' }).element().focus()
  // The key adds one step of 16 to the displayed 250.
  await userEvent.keyboard('{ArrowRight}')
  expect(loadWorktablePrefs(KEY)).toMatchObject({
    columns: ['concepto', 'fecha', 'credito', 'debito'],
    widths: { fecha: 266 },
  })
  expect(page.getByRole('columnheader', { name: 'Fecha' }).element().getBoundingClientRect().width).toBe(266)
})

test.for([390, 660, 800, 1000])('the amounts are visible at a width of %s px', async (width) => {
  await page.viewport(width, 800)
  await open()
  const box = page.getByRole('region', { name: 'Tabla de movimientos' }).element().getBoundingClientRect()
  // Each row shows one amount, so a missing or doubled amount changes the count.
  const amounts = page.getByText(/^\$/).elements()
  expect(amounts).toHaveLength(ROWS.length)
  for (const amount of amounts) {
    const { left, right } = amount.getBoundingClientRect()
    expect(left).toBeGreaterThan(box.left)
    expect(right).toBeLessThanOrEqual(box.right)
  }
})

test('invalid stored settings are ignored', () => {
  // The unknown column and the duplicate are dropped. The width 79 and the text "200" give way to
  // the usual widths, while 300 is kept.
  localStore.setJson(`brivok.bank-table.v3.${KEY}`, {
    columns: ['saldo', 'x', 'saldo'],
    font: 12.5,
    widths: { fecha: 79, saldo: '200', cuenta: 300 },
  })
  const usual = defaultWorktablePrefs(KEY)
  expect(loadWorktablePrefs(KEY)).toEqual({ columns: ['saldo'], font: 13, widths: { ...usual.widths, cuenta: 300 } })
})
