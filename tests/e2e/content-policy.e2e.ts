import { expect, test, vi } from 'vitest'
import { openDesktop } from '#tests/support/desktop.ts'
import { openPortal } from '#tests/support/portal.ts'

/** Runs in the page. Tries what hostile markup would try, and returns whether its script ran. */
async function tryForbiddenContent() {
  const picture = Object.assign(new Image(), { src: 'http://localhost:4/pixel' })
  document.body.append(Object.assign(document.createElement('script'), { text: 'window.taken = true' }))
  await Promise.allSettled([picture.decode(), fetch('https://localhost:4/')])
  return 'taken' in window
}

test.for([
  ['the desktop program', () => openDesktop()],
  ['a browser, at the root', () => openPortal({ as: 'admin' })],
  ['a browser, on a route', () => openPortal({ path: '/login' })],
] as const)(
  'in %s the portal runs no injected script and contacts no other host, and an attempt makes the test fail',
  async ([, open]) => {
    const story = await open()
    try {
      expect(await story.page.evaluate(tryForbiddenContent)).toBe(false)
      await expect
        .poll(() => [...new Set(story.policyViolations.join().match(/\w+-src(?= ')/g))].sort())
        .toEqual(['connect-src', 'img-src', 'script-src'])
    } finally {
      using _quiet = vi.spyOn(console, 'error').mockImplementation(() => {})
      await expect(story[Symbol.asyncDispose]()).rejects.toThrow('The content policy')
    }
  },
)
