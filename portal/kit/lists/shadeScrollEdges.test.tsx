import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { Scrolling } from '../page/ViewTabs.gallery.tsx'
import { ClickableRows } from '../table/DataTable.gallery.tsx'

test.for([ClickableRows, Scrolling])('$name shades the sides on which there is more', async (Mood) => {
  const { container } = await render(<Mood />)
  const findBox = () => container.querySelector('[data-side-scroll]')
  await expect.poll(findBox).not.toBeNull()
  const box = findBox() as HTMLElement
  const sides = () => box.dataset.sideScroll
  container.style.width = '300px'
  // A strip of tabs scrolls when it is notified of its new width, which is after the next frame has begun.
  await new Promise((heard) => requestAnimationFrame(() => requestAnimationFrame(heard)))
  await expect.poll(sides).toBe('right')
  box.scrollLeft = 40
  await expect.poll(sides).toBe('left right')
  box.scrollLeft = box.scrollWidth
  await expect.poll(sides).toBe('left')
})
