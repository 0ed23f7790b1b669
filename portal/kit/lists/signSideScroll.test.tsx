import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { Scrolling } from '../page/ViewTabs.gallery.tsx'
import { ClickableRows } from '../table/DataTable.gallery.tsx'

test.for([ClickableRows, Scrolling])('$name marks the sides on which there is more', async (Mood) => {
  const { container } = await render(<Mood />)
  const box = container.querySelector('[data-side-scroll]') as HTMLElement
  const sides = () => box.dataset.sideScroll
  container.style.width = '300px'
  await expect.poll(sides).toBe('right')
  box.scrollLeft = 40
  await expect.poll(sides).toBe('left right')
  box.scrollLeft = box.scrollWidth
  await expect.poll(sides).toBe('left')
})
