import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { BesideAList } from './ScrollRail.gallery.tsx'

test('a click on a tick scrolls to that part of the list, and the highlighted ticks follow', async () => {
  const { container } = await render(<BesideAList />)
  const box = container.querySelector('.overflow-y-auto') as HTMLElement
  const ticks = () => [...container.querySelectorAll<HTMLElement>('[aria-hidden] button')]
  const marked = () =>
    ticks().flatMap((tick, index) => (tick.querySelector('span')?.style.width === '6px' ? index : []))
  await expect.poll(marked).toEqual([0, 1])
  ticks()[14]?.click()
  await expect.poll(() => box.scrollTop / (box.scrollHeight - box.clientHeight)).toBeCloseTo(0.5)
  await expect.poll(marked).toEqual([13, 14, 15])
})
