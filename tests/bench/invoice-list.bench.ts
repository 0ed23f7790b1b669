// Measures the invoice list with 3,000 rows: while the user scrolls and the list is refetched, and while the user types
// a search. First as a table, then as the cards of a narrow window.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const ROWS = 3000
const SCROLLING = 'longest frame while scrolling (ms)'
const TYPING = 'longest frame while typing (ms)'

/** Scrolls until this many rows are loaded. Runs in the page, because calls from the test would take too long. */
async function scrollUntilLoaded(rowCount: number) {
  const list = document.querySelector('#invoicing-panel :is(table, [role=list])')
  const countLoadedRows = () =>
    list?.ariaRowCount ? Number(list.ariaRowCount) - 1 : Number(list?.querySelector('[role=listitem]')?.ariaSetSize)
  const limit = performance.now() + 60_000
  while (countLoadedRows() < rowCount) {
    if (performance.now() > limit) throw new Error(`The list stopped growing at ${countLoadedRows()} rows.`)
    list?.scrollIntoView({ block: 'end' })
    await new Promise(requestAnimationFrame)
  }
  return countLoadedRows()
}

/** Runs in the page. Returns the longest frame within `ms`. Each frame scrolls the list by `step`. */
async function longestFrame({ ms, step }: { ms: number; step: number }) {
  const box = document.querySelector('#invoicing-panel')?.closest('.overflow-y-auto')
  let longest = 0
  let last = await new Promise(requestAnimationFrame)
  for (const end = last + ms; last < end; ) {
    if (step) box?.scrollBy(0, step)
    const now = await new Promise(requestAnimationFrame)
    longest = Math.max(longest, now - last)
    last = now
  }
  return longest
}

await using portal = await openPortal({ as: 'admin', path: null, large: true })
const { page } = portal

async function measure() {
  await page.goto('/facturacion')
  await page.locator('#invoicing-panel :is(table[aria-rowcount], [role=list])').waitFor()
  const rows = await page.evaluate(scrollUntilLoaded, ROWS)

  const search = page.getByRole('main').getByRole('searchbox')
  await search.focus()
  // Measure long enough to include a refetch.
  const scrolling = await page.evaluate(longestFrame, { ms: 6500, step: 150 })
  await search.scrollIntoViewIfNeeded()
  await page.evaluate(longestFrame, { ms: 300, step: 0 })
  const [typing] = await Promise.all([
    page.evaluate(longestFrame, { ms: 2000, step: 0 }),
    page.keyboard.type('hotel mirador', { delay: 120 }),
  ])
  return { rows, [SCROLLING]: scrolling, [TYPING]: typing }
}

for (const [layout, width] of Object.entries({ table: 1440, cards: 1024 })) {
  console.log(`  as ${layout}`)
  await page.setViewportSize({ width, height: 900 })
  await printMedians(measure, { [SCROLLING]: 50, [TYPING]: 50 }, 3)
}
