import { expect, test } from 'vitest'
import { cdp, type Locator, page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { ShortForm } from './dialogs/Dialog.gallery.tsx'
import { EveryKindOfEntry } from './dialogs/Menu.gallery.tsx'

const STEP = 20
const REST_MS = 200

/** Touches the middle of `target`, or the window's corner, with a finger that moves up by `distance` and lifts. */
async function touch(target: Locator | 'corner', distance = 0) {
  if (target !== 'corner') await expect.element(target).toBeInViewport()
  // The `finished` promise of a transition rejects if another transition replaces it.
  await Promise.allSettled(document.getAnimations().map(({ finished }) => finished))
  const box = target === 'corner' ? new DOMRect(4, 4) : target.element().getBoundingClientRect()
  // The page under test is in a frame that may be scaled down.
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth)
  const scale = frame.width / innerWidth
  const at = (moved: number) => [
    { x: frame.x + (box.x + box.width / 2) * scale, y: frame.y + (box.y + box.height / 2 - moved) * scale },
  ]
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  for (let moved = STEP; moved <= distance; moved += STEP)
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(moved) })
  // If the finger lifted while moving, the page would keep gliding, and the next tap would only stop that.
  if (distance) await new Promise((rested) => setTimeout(rested, REST_MS))
  await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

const button = (name: string | RegExp) => page.getByRole('button', { name })

test('a tap opens and closes a menu; a swipe that starts on its button only scrolls', async () => {
  await render(
    <div data-testid="list" className="h-80 overflow-y-auto">
      <div className="h-200 pt-50">
        <EveryKindOfEntry />
      </div>
    </div>,
  )
  await touch(button('Opciones'))
  await expect.element(page.getByRole('menu')).toBeVisible()
  await touch(button('Opciones'))
  await expect.element(page.getByRole('menu')).not.toBeInTheDocument()

  await touch(button('Opciones'), 100)
  await expect.poll(() => page.getByTestId('list').element().scrollTop).toBeGreaterThan(0)
  expect(page.getByRole('menu').query()).toBeNull()
})

test('in a dialog a finger can pick a day and scroll a list, and a tap outside closes only that list', async () => {
  const list = page.getByRole('listbox')
  await render(<ShortForm />)
  await touch(button('Registrar un cobro'))
  await touch(button('Elegir fecha'))
  await touch(button(/ 23 de junio/))
  await expect.element(page.getByRole('textbox')).toHaveValue('23/06/2026')

  await touch(page.getByRole('combobox'))
  await expect.element(list).toBeInViewport()
  await touch('corner')
  await expect.element(list).not.toBeInTheDocument()

  await touch(page.getByRole('combobox'))
  await touch(list, 100)
  await expect.poll(() => list.element().scrollTop).toBeGreaterThan(0)
})
