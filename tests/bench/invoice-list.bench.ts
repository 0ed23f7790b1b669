// The invoice list with 3,000 rows loaded: scrolled while its poll reads them all again, then searched.
import { openPortal } from '#tests/support/portal.ts'
import { report } from './measure.ts'

const ROWS = 3000
const SCROLLING = 'longest frame while scrolling (ms)'
const TYPING = 'longest frame while typing (ms)'

/** Runs in the page: the longest of so many frames, each of which scrolls the list a step further. */
async function longestFrame({ frames, step }: { frames: number; step: number }) {
  const box = document.querySelector('#invoicing-panel')?.closest('.overflow-y-auto')
  let longest = 0
  for (let last = await new Promise(requestAnimationFrame); frames > 0; frames -= 1) {
    box?.scrollBy(0, step)
    const now = await new Promise(requestAnimationFrame)
    longest = Math.max(longest, now - last)
    last = now
  }
  return longest
}

async function measure() {
  await using portal = await openPortal({ as: 'admin', path: '/facturacion', large: true })
  const { page } = portal
  const footer = page.getByText(/^Mostrando [\d.]+ de/)
  const loaded = async () => Number((await footer.textContent())?.split(' ')[1]?.replace('.', ''))
  while ((await loaded()) < ROWS) await footer.evaluate((element) => element.scrollIntoView())

  const search = page.getByRole('searchbox')
  await search.focus()
  // Seven seconds at least, so that a poll falls into it.
  const scrolling = await page.evaluate(longestFrame, { frames: 420, step: 150 })
  await search.scrollIntoViewIfNeeded()
  const rows = await loaded()
  const [typing] = await Promise.all([
    page.evaluate(longestFrame, { frames: 150, step: 0 }),
    search.pressSequentially('hotel mirador', { delay: 120 }),
  ])
  return { rows, [SCROLLING]: scrolling, [TYPING]: typing }
}

await report(measure, { [SCROLLING]: 50, [TYPING]: 50 })
