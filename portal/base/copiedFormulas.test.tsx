import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import './copiedFormulas.ts'

function copy(node: Node) {
  const selection = getSelection() as Selection
  selection.selectAllChildren(node)
  document.dispatchEvent(new Event('copy', { bubbles: true }))
  return String(selection).trim().split(/\n+/)
}

test('in copied text, only a formula that could send data begins with an invisible space', async () => {
  const harmless = ['=B2*1,21', '-$ 5', '+54 (11) 5', '@importadora', 'Usá =HYPERLINK(B2)']
  const { container } = await render(
    <>
      <h2>=INDIRECTO(B2)</h2>
      <p>
        <code>=IMAGE(B2)</code>
      </p>
      <ul>
        <li>=HYPERLINK(B2)</li>
        <li>
          <code>+WEBSERVICE{'  '}(B2)</code>
        </li>
        <li>
          Sur
          <br />=<b>IMAGEN</b>(B2)
        </li>
        {harmless.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
    </>,
  )
  const shown = container.textContent
  expect(copy(container)).toEqual([
    '\u200B=INDIRECTO(B2)',
    '=IMAGE(B2)',
    '\u200B=HYPERLINK(B2)',
    '\u200B+WEBSERVICE (B2)',
    'Sur',
    '\u200B=IMAGEN(B2)',
    ...harmless,
  ])
  await expect.poll(() => container.textContent).toBe(shown)
  expect(copy(container.querySelector('li') as Element)).toEqual(['=HYPERLINK(B2)'])
})
