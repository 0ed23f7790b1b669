/*
 * Renders MarkLabel while the browser emulates forced colors with a dark scheme, and checks that
 * the text and its outline compute to different colors.
 */
import { expect, onTestFinished, test } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { MarkLabel } from './marks.tsx'

test('in a dark contrast theme of Windows, the label of a maximum can be read', async () => {
  const setMedia = async (features: Array<{ name: string; value: string }>) => {
    await cdp().send('Emulation.setEmulatedMedia', { features })
  }
  await setMedia([
    { name: 'forced-colors', value: 'active' },
    { name: 'prefers-color-scheme', value: 'dark' },
  ])
  // The emulation outlives the rendered tree, so it is reset even when an expectation fails.
  onTestFinished(() => setMedia([]))
  await render(
    <svg aria-hidden="true">
      <MarkLabel text="$ 2.584.360" plotWidth={200} viewBox={{ x: 100, y: 50, width: 0 }} />
    </svg>,
  )
  const { fill, stroke } = getComputedStyle(page.getByText('$ 2.584.360').element())
  expect(fill).not.toBe(stroke)
})
