/*
 * Checks the choice of fitting tabs with plain numbers, and the focus, the menu and the scrolling
 * in a real browser, since these depend on the layout.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { findFittingTabs } from './findFittingTabs.ts'
import { Scrolling, Wide, WithAMenu } from './ViewTabs.gallery.tsx'

const tab = (name: string) => page.getByRole('tab', { name })
const more = page.getByRole('button', { name: 'Más vistas' })

// The gap is 3 and the menu button takes 76. Three tabs of 100 need 306, so with 305 the button is
// needed: 100 + 3 + 76 = 179 is used first, the tab at 0 makes it 282, and the tab at 1 would make
// it 385. In the third case the tab of 10 stays hidden, because the tab before it did not fit.
test.for([
  { widths: [100, 100, 100], selected: 0, room: 306, shown: [0, 1, 2] },
  { widths: [100, 100, 100], selected: 2, room: 305, shown: [0, 2] },
  { widths: [100, 200, 10], selected: 0, room: 300, shown: [0] },
  { widths: [100, 500], selected: 1, room: 300, shown: [1] },
])(
  'of tabs with the widths $widths, those at $shown are visible in $room pixels',
  ({ widths, selected, room, shown }) => {
    expect(findFittingTabs(widths, selected, room, 76)).toEqual(shown)
  },
)

test('a view chosen in the menu or by key becomes a visible tab and gets the focus', async () => {
  await render(<WithAMenu />)
  await more.click()
  await page.getByRole('menuitem', { name: 'Ciclos' }).click()
  await expect.element(tab('Ciclos')).toHaveFocus()
  await userEvent.keyboard('{ArrowRight}')
  await expect.element(tab('Configuración')).toHaveFocus()
  // It was visible only because it was selected.
  await expect.element(tab('Ciclos')).not.toBeInTheDocument()
  // From the last view, the selection wraps around to the first.
  await userEvent.keyboard('{ArrowRight}')
  await expect.element(tab('Comprobantes')).toHaveFocus()
})

test('the menu disappears when every tab fits', async () => {
  const { container } = await render(<Wide />)
  container.style.width = '500px'
  await expect.element(more).toBeVisible()
  container.style.width = '2000px'
  await expect.element(more).not.toBeInTheDocument()
  await expect.element(tab('Configuración')).toBeInTheDocument()
})

test('a scrolling strip keeps the selected tab visible, even if the strip narrows or the tab grows', async () => {
  await render(<Scrolling />)
  await userEvent.keyboard('{Tab}{End}')
  // The strip ends at 480 and has 8 pixels of padding after the last tab. The precision of -0.5
  // allows a difference of about 1.6 pixels.
  await expect.poll(() => tab('Configuración').element().getBoundingClientRect().right).toBeCloseTo(472, -0.5)
  page.getByRole('tablist').element().parentElement?.style.setProperty('width', '300px')
  await expect.poll(() => tab('Configuración').element().getBoundingClientRect().right).toBeCloseTo(292, -0.5)
  const tabWithItsCount = tab('Configuración').element()
  // This changes the width without a render by React, so no effect runs again.
  tabWithItsCount.append(' 1.563')
  await expect.poll(() => tabWithItsCount.getBoundingClientRect().right).toBeCloseTo(292, -0.5)
})
