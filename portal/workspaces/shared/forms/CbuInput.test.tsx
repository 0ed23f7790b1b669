import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pasteText } from '#kit/fields/pasteText.fixture.ts'
import { Stateful } from '#kit/fields/Stateful.fixture.tsx'
import { CbuInput } from './CbuInput.tsx'

test.each([
  ['0070999-0 2000003822139-4', '0070999020000038221394'],
  ['CBU: 0070999020000038221394 Alias: cruz.sur', '0070999020000038221394'],
  ['0070999020000038221394\u200b', '0070999020000038221394'],
  ['0001 12345-6', '0001 12345-6'],
  ['24-kiosco', '24-kiosco'],
])('"%s" is read as the account "%s", and undo restores the previous one', async (typed, account) => {
  const onValue = vi.fn()
  await render(
    <Stateful initial="0110798420000022143770">
      {({ value, onChange }) => {
        onValue(value)
        return <CbuInput aria-label="CBU" value={value} onChange={onChange} />
      }}
    </Stateful>,
  )
  const input = page.getByRole('textbox')
  await input.click()
  await userEvent.keyboard(`{Control>}a{/Control}${typed}`)
  expect(onValue).toHaveBeenLastCalledWith(account)
  await userEvent.keyboard('{Control>}z{/Control}')
  await expect.element(input).toHaveValue('0110798420000022143770')
})

test.each(['paste', 'drop'] as const)(
  'after the %s of a text with a second, invisible account, the input shows the one that will be saved',
  async (eventName) => {
    await render(<Stateful initial="">{(state) => <CbuInput aria-label="CBU" {...state} />}</Stateful>)
    const input = page.getByRole('textbox')
    await input.click()
    pasteText(`0110798420000022143770${'\u00a0'.repeat(60)}CBU 0070999020000038221394.`, eventName)
    await expect.element(input).toHaveValue('0070999020000038221394')
  },
)
