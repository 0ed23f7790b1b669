import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { FORMATTED_ANSWER } from './answer.fixture.ts'
import { Markdown } from './Markdown.tsx'

const TABLE = '| Cliente | CUIT | Saldo |\n|---|---|---|\n| Belgrano | 30-71234567-1 | -$ 1.234,50 |\n| Once | 1 | — |'

test('an answer that came in scraps ends as one that came whole, and what stood was never drawn again', async () => {
  const whole = await render(<Markdown text={FORMATTED_ANSWER} />)
  const written = await render(<Markdown text="" writing />)
  const tables = new Set<Element | null>()
  for (let length = 0; length < FORMATTED_ANSWER.length; length += 5) {
    await written.rerender(<Markdown text={FORMATTED_ANSWER.slice(0, length)} writing />)
    expect(written.container.textContent).not.toMatch(/\*\*|\||\]\(/)
    tables.add(written.container.querySelector('table'))
  }
  await written.rerender(<Markdown text={FORMATTED_ANSWER} />)
  const blocks = ({ container }: typeof whole) =>
    [...container.querySelectorAll('.markdown > *')].map((one) => one.outerHTML)
  expect(blocks(written)).toEqual(blocks(whole))
  expect([...tables]).toEqual([null, written.container.querySelector('table')])
})

test('only checked addresses become links and pictures, and HTML stays text', async () => {
  const text = `[web](https://a.example/) [chat](/c/7) [archivo](/api/exports/1) [mal](javascript:alert(1)) [otro](//a.example)
![plano](http://a.example/a.png) <img src=x onerror=alert(1)>`
  const { container, router, getByRole } = await renderScreen(<Markdown text={text} />)
  expect(
    [...container.querySelectorAll('a')].map((a) => [a.text, a.target, a.rel, a.hasAttribute('download')]),
  ).toEqual([
    ['web', '_blank', 'noopener noreferrer', false],
    ['chat', '', '', false],
    ['archivo', '', '', true],
  ])
  expect(container.querySelector('img')).toBeNull()
  expect(container.textContent).toContain('mal otro\nplano <img')
  await getByRole('link', { name: 'chat' }).click()
  expect(router.state.location.pathname).toBe('/c/7')
})

test('figures stand to the right, and a column keeps the width that the reader gave it', async () => {
  const first = await render(<Markdown text={TABLE} />)
  const cells = () => [...document.querySelectorAll('th')]
  expect(cells().map((cell) => getComputedStyle(cell).textAlign)).toEqual(['left', 'left', 'right'])

  const before = cells()[0]?.offsetWidth ?? 0
  first.getByRole('separator').first().element().focus()
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}')
  expect(cells()[0]?.offsetWidth).toBe(before - 32)
  await first.getByRole('separator').nth(1).dropTo(first.getByRole('columnheader').first())
  await first.unmount()

  await render(<Markdown text={TABLE} />)
  expect(
    cells()
      .map((cell) => cell.offsetWidth)
      .slice(0, 2),
  ).toEqual([before - 32, 60])
})

test('colour codes become chips, and the number of an order does not', async () => {
  const text = 'Usá #1A2B3C. o `#abc` o #000000, no #abc, x#1a2b3c, [#1a2b3c](https://a.example) ni el pedido #104233.'
  const { container } = await render(<Markdown text={text} />)
  expect([...container.querySelectorAll('button')].map(({ title }) => title)).toEqual(['#1A2B3C', '#abc', '#000000'])
  expect(container.textContent).toContain('#104233')
})

test('code is copied without its last line feed, and a refused copy says so', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValueOnce(new Error()).mockResolvedValue()
  const screen = await render(<Markdown text={'```\na\n\nb\n```'} />)
  await screen.getByRole('button', { name: 'Copiar código' }).click()
  await expect.element(screen.getByRole('alert')).toHaveTextContent('No se pudo copiar.')
  await screen.getByRole('button', { name: 'Copiar código' }).click()
  expect(write).toHaveBeenLastCalledWith('a\n\nb')
})

test('a diagram is drawn without its scripts and links, and a broken one stays code', async () => {
  const diagram = (code: string) => <Markdown text={`\`\`\`mermaid\n${code}\n\`\`\``} />
  const screen = await render(
    diagram('flowchart LR\nA["Uno<img src=x onerror=alert(1)>"] --> B\nclick B "javascript:alert(1)"'),
  )
  await expect.element(screen.getByRole('img', { name: 'Diagrama' }), { timeout: 20_000 }).toMatchTextContent('Uno')
  expect(screen.container.querySelector('[onerror], a[href], script')).toBeNull()
  await screen.rerender(diagram('flowchart LR\nA --> ]['))
  await expect.element(screen.getByText('mermaid', { exact: true })).toBeVisible()
})
