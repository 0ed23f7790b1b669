import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import './copiedFormulas.ts'

async function copy(node: Node) {
  const selection = getSelection() as Selection
  selection.selectAllChildren(node)
  // The browser copies the selection with its formatting only if nobody cancels the event.
  expect(node.dispatchEvent(new Event('copy', { bubbles: true, cancelable: true }))).toBe(true)
  const copied = String(selection).trim().split(/\n+/)
  await new Promise((resolve) => setTimeout(resolve))
  return copied
}

test('in copied text, a formula begins with an invisible space, and an amount, phone number or user name stays as it is', async () => {
  const harmless = ['-$ 5', '+54 (11) 5', '@importadora', 'Usá =HYPERLINK(B2)']
  const { container } = await render(
    <>
      <h2> =INDIRECTO(B2)</h2>
      <div>=ındırect(B2)</div>
      <p>
        <code>=IMAGE(B2)</code>
      </p>
      <ul>
        <li value={1}>
          <code>=HYPERLINK(B2)</code>
        </li>
        <li>=MAP(B2:B9,WEBSERVICE)</li>
        <li>
          <p>
            <code>+WEBSERVICE{'  '}(B2)</code>
          </p>
          <pre>
            <code>=IMAGE(B2)</code>
          </pre>
          Usá <code>=IMAGE(B2)</code>
        </li>
        <li>
          Sur
          <br />=<b>IMAGEN</b>(B2)
        </li>
        <li>
          {'\u0001'}
          <em>{"='https://x.test/a.ods'#N"}</em>
        </li>
        <li>{"+'https://x.test/a.ods'#N"}</li>
        {harmless.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
      <pre>{'Resma\t =IMAGE(B2)\n-$ 5\n=IMAGE(B2)'}</pre>
    </>,
  )
  const shown = container.textContent
  expect(await copy(container)).toEqual([
    '\u200B=INDIRECTO(B2)',
    '\u200B=ındırect(B2)',
    '=IMAGE(B2)',
    '\u200B=HYPERLINK(B2)',
    '\u200B=MAP(B2:B9,WEBSERVICE)',
    '\u200B+WEBSERVICE (B2)',
    '=IMAGE(B2)',
    'Usá =IMAGE(B2)',
    'Sur',
    '\u200B=IMAGEN(B2)',
    "\u0001\u200B='https://x.test/a.ods'#N",
    "\u200B+'https://x.test/a.ods'#N",
    ...harmless,
    'Resma\t \u200B=IMAGE(B2)',
    '-$ 5',
    '\u200B=IMAGE(B2)',
  ])
  expect(container.textContent).toBe(shown)
  expect(await copy(container.querySelector('div') as Element)).toEqual(['\u200B=ındırect(B2)'])
  // A single text in code may be a formula for the user.
  expect(await copy(container.querySelector('li') as Element)).toEqual(['=HYPERLINK(B2)'])
})

test('the same holds for text that is copied from a field', async () => {
  const { container } = await render(<input defaultValue="Sur: =IMAGE(B2)" />)
  const field = container.querySelector('input') as HTMLInputElement
  const clipboardData = new DataTransfer()
  for (const [start, copied] of [
    [0, ''],
    [5, '\u200B=IMAGE(B2)'],
  ] as const) {
    field.focus()
    field.setSelectionRange(start, field.value.length)
    const isUnchanged = field.dispatchEvent(
      new ClipboardEvent('copy', { bubbles: true, cancelable: true, clipboardData }),
    )
    expect([isUnchanged, clipboardData.getData('text/plain')]).toEqual([!copied, copied])
  }
})
