// Measures scrolling through one of the company's own tables, with all of its 5,000 rows loaded.
import { openPortal } from '#tests/support/portal.ts'
import { watchLongFrames } from './longFrames.ts'
import { printMedians } from './measure.ts'

const SCROLLING = 'longest frame while scrolling, 0 if none over 50 (ms)'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/tablas-propias' })
const { page } = portal
const box = page.getByRole('region', { name: 'Viajes', exact: true }).last()

await box.evaluate(async (table) => {
  // Going to the end again in each frame makes the table load more, until it reports its full row
  // count.
  while (table.querySelector('table')?.ariaRowCount !== '5002') {
    table.scrollTop = table.scrollHeight
    await new Promise(requestAnimationFrame)
  }
})
const longestFrame = await watchLongFrames(page)

await printMedians(
  async () => {
    // Starts at a random place but leaves 30,000 px below it. The 240 steps of 120 px cover 28,800
    // px, so the scrolling never stops at the end of the table.
    await box.evaluate((table) => table.scrollTo(0, Math.random() * (table.scrollHeight - 30_000)))
    await page.waitForTimeout(500)
    // Discards the long frames caused by the jump, since each call empties the record.
    await longestFrame()
    await box.evaluate(async (table) => {
      for (let frame = 0; frame < 240; frame += 1) {
        table.scrollTop += 120
        await new Promise(requestAnimationFrame)
      }
    })
    return { [SCROLLING]: await longestFrame() }
  },
  { [SCROLLING]: 50 },
)
