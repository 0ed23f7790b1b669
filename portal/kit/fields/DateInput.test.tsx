import { type ComponentProps, useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { DateInput } from './DateInput.tsx'
import type { FieldChange } from './fieldChange.ts'

const field = page.getByRole('textbox')
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

async function renderField(props: ComponentProps<typeof DateInput>) {
  const sent: string[] = []
  function Owner() {
    const [value, setValue] = useState(props.value)
    return (
      <DateInput
        {...props}
        value={value}
        onChange={({ target }) => {
          sent.push(target.value)
          setValue(target.value)
        }}
      />
    )
  }
  await render(<Owner />)
  return sent
}

test.for([
  ['29-02-2024', '29/02/2024', ['2024-02-29']],
  ['', '', ['']],
  ['29/02/2025', '29/02/2025', []],
  ['1/2/2024', '1/2/2024', []],
  ['31/12/2023', '31/12/2023', []],
] as const)('typing "%s"', async ([text, shown, expected]) => {
  const sent = await renderField({ value: '2024-06-18', min: '2024-01-01' })
  await field.fill(text)
  await expect.element(field).toHaveValue(shown)
  expect(sent).toEqual(expected)
  const complaint = expected.length ? '' : 'Ingresá una fecha válida en formato dd/mm/aaaa.'
  expect(field.element()).toHaveProperty('validationMessage', complaint)
})

test('completes a short date on blur, and on Enter before the form is submitted', async () => {
  const sent = await renderField({ min: '2024-01-01' })
  await field.fill('1/2/2024')
  await userEvent.tab()
  await expect.element(field).toHaveValue('01/02/2024')
  await field.fill('3-2-2024')
  await userEvent.keyboard('{Enter}')
  await expect.element(field).toHaveValue('03/02/2024')
  await expect.element(field).toBeValid()
  expect(sent).toEqual(['2024-02-01', '2024-02-03'])
})

test.for(['31/02/2026', '31/12'])('shows an error on blur for "%s", even outside of a form', async (text) => {
  const sent = await renderField({ value: '2026-06-18' })
  await field.fill(text)
  await userEvent.tab()
  await expect.element(field).toHaveAccessibleDescription('Ingresá una fecha válida en formato dd/mm/aaaa.')
  await expect.element(field).toHaveValue(text)
  expect(sent).toEqual([])
})

test('shows an error when focus leaves the field from inside its calendar', async () => {
  await render(
    <>
      <button type="button">Otro</button>
      <DateInput />
    </>,
  )
  await field.fill('31/12')
  await userEvent.keyboard('{ArrowDown}{ArrowDown}')
  await expect.element(field).not.toHaveFocus()
  await button('Otro').click()
  await expect.element(field).toHaveAccessibleDescription('Ingresá una fecha válida en formato dd/mm/aaaa.')
})

test('shows the default for a deleted date only on blur', async () => {
  function Filter({ applied }: { applied: string }) {
    const [day, setDay] = useState('2026-11-01')
    return <DateInput value={day || applied} onChange={({ target }) => setDay(target.value)} />
  }
  const { rerender } = await render(<Filter applied="2026-11-01" />)
  await field.fill('')
  await userEvent.keyboard('02/1')
  await rerender(<Filter applied="2024-12-01" />)
  await userEvent.keyboard('0/2026')
  await expect.element(field).toHaveValue('02/10/2026')
  await field.fill('')
  await expect.element(field).toHaveValue('')
  await userEvent.tab()
  await expect.element(field).toHaveValue('01/12/2024')
})

test.for([
  ['later', ['desde', '16/10/2026'], ['hasta', '30/10/2026']],
  ['earlier', ['hasta', '30/09/2026'], ['desde', '16/09/2026']],
] as const)(
  'a range can be moved to %s dates: the first date becomes valid when the second one is typed',
  async ([_, ...typed]) => {
    function Range() {
      const [{ desde, hasta }, setRange] = useState({ desde: '2026-10-01', hasta: '2026-10-15' })
      const change = ({ target }: FieldChange) => setRange({ desde, hasta, [target.name]: target.value })
      return (
        <>
          <DateInput name="desde" aria-label="desde" value={desde} max={hasta} onChange={change} />
          <DateInput name="hasta" aria-label="hasta" value={hasta} min={desde} onChange={change} />
          <output>{`${desde} ${hasta}`}</output>
        </>
      )
    }
    await render(<Range />)
    for (const [name, text] of typed) {
      await page.getByLabelText(name).fill(text)
      await userEvent.tab()
    }
    const month = typed[0][1].slice(3, 5)
    await expect.element(page.getByRole('status')).toHaveTextContent(`2026-${month}-16 2026-${month}-30`)
    await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
  },
)

test('the arrow keys lead to the selected day in the calendar and on from there', async () => {
  const sent = await renderField({ value: '2026-06-18' })
  await userEvent.keyboard('{Tab}{ArrowDown}{ArrowDown}{ArrowDown}{ArrowLeft}{Enter}')
  await expect.element(field).toHaveValue('24/06/2026')
  expect(sent).toEqual(['2026-06-24'])
})

test('the calendar opens on the last allowed month, disables days outside the range and replaces invalid text', async () => {
  const sent = await renderField({ max: '2025-06-20' })
  await field.fill('99')
  await button('Elegir fecha').click()
  await expect.element(button(/ 21 de junio/)).toBeDisabled()
  await expect.element(button('Hoy')).not.toBeInTheDocument()
  const left = (name: RegExp) => button(name).element().getBoundingClientRect().left
  expect(left(/^Domingo, 1 /)).toBeGreaterThan(left(/^Sábado, 7 /))

  await button('Junio de 2025').click()
  await button('Año anterior').click()
  await button('Ene').click()
  await button('Mes anterior').click()
  await button(/ 31 de diciembre de 2023/).click()
  await expect.element(field).toHaveValue('31/12/2023')
  await expect.element(field).toBeValid()

  await button('Elegir fecha').click()
  await button('Limpiar').click()
  expect(sent).toEqual(['2023-12-31', ''])
})

test('a calendar above its field has the same height in every month, so that its buttons stay under the pointer', async () => {
  await renderField({ value: '2027-01-15' })
  await button('Elegir fecha').click()
  const height = () => page.getByRole('dialog').element().getBoundingClientRect().height
  const inJanuary = height()
  await button('Mes siguiente').click()
  await expect.element(button('Febrero de 2027')).toBeVisible()
  expect(height()).toBe(inJanuary)
})
