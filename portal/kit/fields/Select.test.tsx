/*
 * Tests `Select` in a real browser, and its option parsing and filtering directly. The browser
 * tests send keys and clicks to the rendered select, then compare the values passed to `onChange`,
 * the form's state or the popup's position. Keystrokes build on each other within a test, so their
 * order matters.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Select } from './Select.tsx'
import { filterOptions, parseOptions } from './selectOptions.ts'

/**
 * Covers the awkward children: a label in several pieces with a double space, a disabled option, a
 * `false` between elements, and an option without `value`, whose label 'Caja' then serves as its
 * value.
 */
const ACCOUNTS = (
  <>
    <option value="">Elegí una cuenta</option>
    <optgroup label="Bancos del sur">
      <option value={1}>
        {'Banco  Nación'} ({'ARS'})
      </option>
      <option value={2} disabled>
        Banco Provincia
      </option>
    </optgroup>
    {false}
    <option data-code="7790040">Caja</option>
  </>
)
const trigger = page.getByRole('combobox')

// Only the last pair of parentheses becomes a badge, and only after a space and some main label.
// With 25 characters inside, it stays part of the label.
test.for([
  ['Pendientes (12)', 'Pendientes', '12'],
  ['Cuota (a) (b)', 'Cuota (a)', 'b'],
  ['(12)', '(12)', undefined],
  ['Banco(ARS)', 'Banco(ARS)', undefined],
  [`A (${'x'.repeat(25)})`, `A (${'x'.repeat(25)})`, undefined],
])('the badge of %s', ([label, mainLabel, badge]) => {
  const [option] = parseOptions(<option>{label}</option>)
  expect([option?.mainLabel, option?.badge]).toEqual([mainLabel, badge])
})

test('the search covers labels, badges, groups and complete barcodes', () => {
  const found = (search: string) => filterOptions(parseOptions(ACCOUNTS), search).map(({ value }) => value)
  // ' SUR ' is trimmed, ignores case and matches the group name, so it finds both banks, even the
  // disabled one. 'co nacion' matches despite the accent and the double space. '90' finds nothing,
  // because a barcode must be typed in full.
  const searches = [' SUR ', 'ars', 'co nacion', 'caj', '7790040', '90']
  expect(searches.map(found)).toEqual([['1', '2'], ['1'], ['1'], ['Caja'], ['Caja'], []])
})

test('the arrow keys skip disabled options and wrap around, and only a new value calls onChange', async () => {
  const onChange = vi.fn()
  await render(
    <Select name="cuenta" defaultValue={1} onChange={onChange}>
      {ACCOUNTS}
    </Select>,
  )
  // Opens the list and chooses the option that is already selected, so no call is expected.
  await userEvent.keyboard('{Tab}{Enter}{Enter}')
  // Space opens the list at 1. The arrow skips the disabled 2 and reaches 'Caja'.
  await userEvent.keyboard(' {ArrowDown}{Enter}')
  // The first arrow only opens the list; the second wraps around from 'Caja' to the empty option.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}')
  // After opening, End goes to 'Caja', and the arrow up skips 2 again and lands on 1.
  await userEvent.keyboard('{ArrowUp}{End}{ArrowUp}{Enter}')
  expect(onChange.mock.calls.map(([event]) => event.target)).toEqual(
    ['Caja', '', '1'].map((value) => ({ name: 'cuenta', value })),
  )
  // The badge is an element of its own, so no space separates it from the label in the text
  // content.
  await expect.element(trigger).toHaveTextContent('Banco NaciónARS')
})

test('typing on a closed select finds an option, by its first letters or with the search box', async () => {
  const onChange = vi.fn()
  // `value` stays '' whatever is chosen. So each choice counts as new and is reported, even 'A1
  // Caja' twice in a row.
  const list = (searchable: boolean) => (
    <Select searchable={searchable} value="" onChange={({ target }) => onChange(target.value)}>
      {['', 'Exento', 'Baja', 'Bono', 'No gravado', 'BA1 — Tapa', 'A1 Caja', 'A10 Lata'].map((word) => (
        <option key={word} value={word}>
          {word || 'Elegir'}
        </option>
      ))}
    </Select>
  )
  const screen = await render(list(false))
  // On a slow computer, the second letter could come so late that it starts a new search.
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(1)
  // Both letters form one search, so 'bo' passes over 'Baja' and finds 'Bono'.
  await userEvent.keyboard('{Tab}bo{Enter}')
  // Enter has ended the previous search, so a single 'b' finds 'Baja', the first match in the
  // list.
  await userEvent.keyboard('b{Enter}')
  // No label starts with 't', so the start of a later word counts: 'Tapa'. 'Exento' comes earlier
  // but only contains the letter.
  await userEvent.keyboard('t{Enter}')
  await screen.rerender(list(true))
  await userEvent.keyboard('grav{Enter}')
  // Enter and Tab choose a whole code, although longer ones contain it, but Tab does not after an arrow key.
  await userEvent.keyboard('a1{Enter}')
  await userEvent.keyboard('a1{Tab}')
  await trigger.click()
  await userEvent.keyboard('a1{ArrowDown}{Tab}')
  // The seven inputs give six calls, because the last Tab chooses nothing.
  expect(onChange.mock.calls.flat()).toEqual(['Bono', 'Baja', 'BA1 — Tapa', 'No gravado', 'A1 Caja', 'A1 Caja'])
})

test('an empty required select blocks its form, and a controlled one keeps its value until the prop changes', async () => {
  const field = (value: string) => (
    <form>
      <Select required name="cuenta" value={value}>
        {ACCOUNTS}
      </Select>
    </form>
  )
  const screen = await render(field(''))
  // `FormData` accepts undefined but not null, which `querySelector` may return.
  const form = screen.container.querySelector('form') ?? undefined
  await trigger.click()
  await page.getByRole('option', { name: 'Caja' }).click()
  // The click chose 'Caja', but the prop is still '', so the select keeps showing the empty
  // option.
  await expect.element(trigger).toHaveTextContent('Elegí una cuenta')
  expect(form?.checkValidity()).toBe(false)
  await screen.rerender(field('Caja'))
  expect([form?.checkValidity(), new FormData(form).get('cuenta')]).toEqual([true, 'Caja'])
})

test('in a corner, the list opens upwards, fits into the window and shows the selected option', async () => {
  // The number 40 has to match the option value '40', so this also covers the conversion to
  // strings.
  await render(
    <Select value={40} className="fixed right-0 bottom-0 w-20">
      {Array.from({ length: 50 }, (_, number) => (
        <option key={String(number)}>{number}</option>
      ))}
    </Select>,
  )
  await trigger.click()
  await expect.element(page.getByRole('searchbox')).toHaveFocus()
  await expect.element(page.getByRole('option', { selected: true })).toBeInViewport()
  const { width, right, bottom } = page.getByRole('listbox').element().getBoundingClientRect()
  // The trigger is narrower than the popup's minimum width of 200px, so that minimum applies. The
  // list keeps 12px from the window's edge and ends 6px above the trigger.
  expect([width, right, bottom]).toEqual([200, innerWidth - 12, trigger.element().getBoundingClientRect().top - 6])
})
