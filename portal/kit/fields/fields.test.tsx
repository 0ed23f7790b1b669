import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { AmountInput } from './AmountInput.tsx'
import { DateInput } from './DateInput.tsx'
import { Field } from './Field.tsx'
import { NumberInput } from './NumberInput.tsx'
import { pasteText } from './pasteText.fixture.ts'
import { SecretInput } from './SecretInput.tsx'
import { Select } from './Select.tsx'
import { Stateful } from './Stateful.fixture.tsx'
import { TextInput } from './TextInput.tsx'
import type { AmountRules, TypedAmount } from './typedAmount.ts'

const amount = page.getByRole('textbox', { name: 'Importe' })
const alert = page.getByRole('alert')

function Payment({ send, ...rules }: AmountRules & { send: (cents: TypedAmount) => void }) {
  const [cents, setCents] = useState<TypedAmount>(null)
  const [mountCount, setMountCount] = useState(0)
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        send(cents)
      }}
    >
      <Field label="Importe" key={mountCount}>
        <AmountInput value={cents} onChange={setCents} {...rules} />
      </Field>
      <input type="button" value="Todo el saldo" onClick={() => setCents(123_450)} />
      <input type="button" value="Otra pestaña" onClick={() => setMountCount(mountCount + 1)} />
    </form>
  )
}

test.for<[string, AmountRules, TypedAmount, string]>([
  ['12.000', {}, 1_200_000, '12.000,00'],
  ['12,', {}, 1200, '12,00'],
  [' ', {}, null, ''],
  ['0', { allowZero: true }, 0, '0,00'],
  ['-5.5', { allowNegative: true }, -550, '-5,50'],
  ['US$ 2.102,52', { currency: 'USD' }, 210_252, '2.102,52'],
])('"%s" with the rules %o is submitted as %s and then displayed as %s', async ([text, rules, cents, shown]) => {
  const send = vi.fn()
  await render(<Payment send={send} {...rules} />)
  await userEvent.type(amount, `${text}{Enter}{Tab}`)
  await expect.element(amount).toHaveValue(shown)
  expect(send.mock.calls).toEqual([[cents]])
})

test.for<[string, AmountRules, string]>([
  ['1,2345', {}, 'Escribí el importe así: 12.345,67'],
  ['2004170000011', {}, 'Escribí el importe así: 12.345,67'],
  ['0', {}, 'mayor que cero'],
  ['0', { allowNegative: true }, 'no puede ser cero'],
  ['-1', { allowZero: true }, 'no puede ser negativo'],
])('"%s" with the rules %o blocks the form, but shows an error only after typing', async ([text, rules, complaint]) => {
  const send = vi.fn()
  await render(<Payment send={send} {...rules} />)
  await userEvent.type(amount, text)
  expect(alert.query()).toBeNull()
  await userEvent.keyboard('{Enter}')
  await expect.element(amount).toHaveAccessibleDescription(new RegExp(complaint))
  await expect.element(amount).toHaveValue(text)
  expect(send).not.toHaveBeenCalled()
})

test('an invalid amount is never taken for an empty one, and an amount set from code replaces it', async () => {
  await render(<Payment send={() => {}} />)
  await amount.fill('mil')
  await userEvent.tab()
  await expect.element(alert).toBeVisible()
  await page.getByText('Otra pestaña').click()
  await expect.element(amount).toHaveValue('')
  expect(amount.element().matches(':invalid')).toBe(true)
  await amount.fill('mil')
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(amount).toHaveValue('1.234,50')
  await expect.element(amount).toBeValid()
})

test('several cells pasted into one amount are rejected, not joined', async () => {
  const send = vi.fn()
  await render(<Payment send={send} />)
  await amount.click()
  pasteText('100\n200\n300\n')
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => amount.element()).toBeInvalid()
  expect(send).not.toHaveBeenCalled()
})

test('in a pasted text, a large gap does not push the end out of sight, and a small one stays', async () => {
  await render(<Stateful initial="">{(state) => <TextInput {...state} />}</Stateful>)
  const input = page.getByRole('textbox')
  await input.click()
  pasteText(`COD    12${'\u3164'.repeat(200)},${' '.repeat(200)}eva@otro.test`)
  await expect.element(input).toHaveValue('COD    12 , eva@otro.test')
})

test.for([
  ['an amount', () => <Stateful<TypedAmount> initial={null}>{(state) => <AmountInput {...state} />}</Stateful>],
  ['a date', () => <DateInput />],
] as const)('an error that %s shows on blur does not prevent the click on the button below', async ([, Input]) => {
  const press = vi.fn()
  await render(
    <>
      <Input />
      <input type="button" value="Cancelar" onClick={press} />
    </>,
  )
  await page.getByRole('textbox').fill('mil')
  await page.getByRole('button', { name: 'Cancelar' }).click({ position: { x: 5, y: 5 } })
  await expect.element(alert).toBeVisible()
  expect(press).toHaveBeenCalledOnce()
})

test.for<[string, string, number | null, string]>([
  ['12,5', '12,5', 12.5, ''],
  ['2.50', '2,5', 2.5, ''],
  ['1.000', '1.000', Number.NaN, 'hasta 2 decimales'],
  ['100,01', '100,01', Number.NaN, 'El máximo es 100'],
])('a discount typed as "%s" is displayed as %s and has the value %s', async ([text, shown, value, complaint]) => {
  const onChange = vi.fn()
  await render(
    <Stateful initial={null as number | null | undefined}>
      {(state) => (
        <Field label="Descuento">
          <NumberInput
            {...state}
            onChange={(next) => {
              onChange(next)
              state.onChange(next)
            }}
            min={0}
            max={100}
            decimals={2}
          />
        </Field>
      )}
    </Stateful>,
  )
  const discount = page.getByRole('textbox', { name: 'Descuento' })
  await userEvent.type(discount, text)
  discount.element().blur()
  await expect.element(discount).toHaveValue(shown)
  expect(onChange).toHaveBeenLastCalledWith(value)
  if (complaint) await expect.element(discount).toHaveAccessibleDescription(new RegExp(complaint))
  else await expect.element(discount).toBeValid()
})

test('a stored key is not required again, and a typed one is masked and keeps its line breaks', async () => {
  await render(
    <Field label="Llave" required>
      <Stateful initial="">{(state) => <SecretInput {...state} stored multiline />}</Stateful>
    </Field>,
  )
  const key = page.getByRole('textbox', { name: 'Llave' })
  await expect.element(key).toBeValid()
  await expect.element(key).toHaveAccessibleDescription(/Guardada/)
  await key.fill('uno\ndos')
  await expect.element(key).toHaveValue('uno\ndos')
  expect(getComputedStyle(key.element()).getPropertyValue('-webkit-text-security')).toBe('disc')
  expect(page.getByText('Guardada').query()).toBeNull()
})

test('empty required fields show an error, and the first one takes the focus, even if it is a select', async () => {
  const send = vi.fn((event: SubmitEvent) => event.preventDefault())
  function Order() {
    const [supplier, setSupplier] = useState('')
    return (
      <form onSubmit={({ nativeEvent }) => send(nativeEvent as SubmitEvent)}>
        <Field label="Proveedor" required>
          <Select value={supplier} onChange={({ target }) => setSupplier(target.value)}>
            <option value="">Elegí un proveedor…</option>
            <option value="7">Papelera del Riachuelo</option>
          </Select>
        </Field>
        <Field label="Detalle" required>
          <Stateful initial="">{(state) => <TextInput {...state} />}</Stateful>
        </Field>
        <button type="submit">Crear</button>
      </form>
    )
  }
  await render(<Order />)
  const [supplier, detail] = [page.getByRole('combobox', { name: 'Proveedor' }), page.getByLabelText('Detalle')]
  await page.getByText('Crear').click()
  await expect.element(supplier).toHaveFocus()
  await expect.element(supplier).toHaveAccessibleDescription('Completá este campo.')
  await expect.element(detail).toHaveAccessibleDescription('Completá este campo.')
  await userEvent.keyboard('{Enter}{ArrowDown}{Enter}')
  await expect.element(supplier).not.toHaveAccessibleDescription()
  await detail.fill('Cajas')
  await expect.poll(() => alert.query()).toBeNull()
  expect(send).not.toHaveBeenCalled()
  await page.getByText('Crear').click()
  expect(send).toHaveBeenCalledOnce()
})
