import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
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

test('after pasting a text with a second, invisible account, the input shows the one that will be saved', async () => {
  await render(<Stateful initial="">{(state) => <CbuInput aria-label="CBU" {...state} />}</Stateful>)
  const input = page.getByRole('textbox')
  await input.click()
  const text = `0110798420000022143770${'\u00a0'.repeat(60)}CBU 0070999020000038221394.`
  const clipboardData = new DataTransfer()
  clipboardData.setData('text/plain', text)
  // Firefox ignores the data that is passed to the constructor of a `ClipboardEvent`.
  const paste = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), { clipboardData })
  // Browsers insert nothing for a synthetic paste event, so insert what they would.
  if (input.element().dispatchEvent(paste)) document.execCommand('insertText', false, text)
  await expect.element(input).toHaveValue('0070999020000038221394')
})
