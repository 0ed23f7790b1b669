// Measures a list of 3,000 payouts that was loaded page by page. A result of 0 means that no frame took over 50 ms.
import { openPortal } from '#tests/support/portal.ts'
import { watchLongFrames } from './longFrames.ts'
import { printMedians } from './measure.ts'

const PAYOUTS = 3000
const SCROLLING = 'longest frame while scrolling (ms)'
const OPENING = 'longest frame while a payout opens (ms)'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', large: true, path: '/s/ventas' })
const { page } = portal
await page.getByRole('tab', { name: 'Acreditaciones' }).click()
await page.getByRole('button', { name: 'Acreditaciones y atrasos' }).click()
await page.getByRole('combobox', { name: 'Período' }).click()
await page.getByRole('option', { name: 'Todo', exact: true }).click()
const footer = page.getByText(/^Mostrando [\d.]+ de \d\.?\d{3} /)
const countLoadedRows = async () => Number((await footer.innerText()).split(' ')[1]?.replace('.', ''))
while ((await countLoadedRows()) < PAYOUTS) await footer.scrollIntoViewIfNeeded()

const longestFrame = await watchLongFrames(page)
const waitForNextFrame = () => page.evaluate(() => new Promise(requestAnimationFrame))
// Click at a position. Searching for a row by its role, among so many, would itself cause a long frame.
const [x, y] = [800, 450]
await page.mouse.move(x, y)

await printMedians(
  async () => {
    await longestFrame()
    for (let turn = 0; turn < 40; turn++) {
      await page.mouse.wheel(0, -300)
      await waitForNextFrame()
    }
    const scrolling = await longestFrame()
    await Promise.all([page.waitForResponse(/settlements\/detail/), page.mouse.click(x, y)])
    for (let turn = 0; turn < 20; turn++) await waitForNextFrame()
    return { [SCROLLING]: scrolling, [OPENING]: await longestFrame() }
  },
  { [SCROLLING]: 50, [OPENING]: 50 },
  3,
)
