// Measures the payout calendar in the treasury section when it shows a month with eight platforms on every day.
import { fullMonth } from '#widgets/payouts/payouts.fixture.ts'
import { openPortal } from '../support/portal.ts'
import { report } from './measure.ts'

await using portal = await openPortal({ as: 'admin', path: '/s/tesoreria?vista=Cobros' })
const { page } = portal
await page.route(/calendario\/data\?.*mes=/, (route) =>
  route.fulfill({ json: fullMonth(new URL(route.request().url()).searchParams.get('mes') ?? '') }),
)
const calendar = page.locator('[data-widget=calendario]')
await calendar.getByRole('grid').scrollIntoViewIfNeeded()
await page.waitForLoadState('networkidle')

/** Returns the time from the end of the response to the first frame that shows its month. */
async function turnMonth(card: Element) {
  const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  const month = () => card.querySelector('[role=grid]')?.ariaLabel
  const before = month()
  const drawn = new Promise((resolve) => {
    new MutationObserver(() => month() !== before && resolve(painted())).observe(card, {
      attributes: true,
      subtree: true,
    })
  })
  performance.clearResourceTimings()
  card.querySelector<HTMLElement>('[aria-label=Adelante]')?.click()
  await drawn
  const end = performance.now()
  const answer = performance.getEntriesByType('resource').find(({ name }) => name.includes('mes='))
  if (card.querySelectorAll('td button').length < 28 * 8) throw new Error('The month is not full.')
  return end - (answer as PerformanceResourceTiming).responseEnd
}

await report(async () => ({ 'a full month is drawn after its data (ms)': await calendar.evaluate(turnMonth) }), {
  'a full month is drawn after its data (ms)': 100,
})
