import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { useScrollRestoration } from './useScrollRestoration.ts'

type Props = { view: string; isRecord?: boolean; height?: number }

function Page({ view, isRecord = false, height = 900 }: Props) {
  return (
    <main style={{ height: 100, overflow: 'auto' }}>
      <div ref={useScrollRestoration(view, isRecord)} style={{ height }} />
    </main>
  )
}

test('the list returns to its scroll position once its rows are loaded, and another tab starts at the top', async () => {
  const { container, rerender } = await render(<Page view="invoices" />)
  const box = container.querySelector('main') as HTMLElement
  const top = () => box.scrollTop
  box.scrollTop = 400
  await new Promise((scrolled) => box.addEventListener('scroll', scrolled, { once: true }))

  await rerender(<Page view="sheet 7" isRecord />)
  expect(top()).toBe(0)
  await rerender(<Page view="invoices" height={50} />)
  await rerender(<Page view="invoices" />)
  await expect.poll(top).toBe(400)
  await rerender(<Page view="customers" />)
  expect(top()).toBe(0)
})
