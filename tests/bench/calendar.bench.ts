// Measures the payout calendar in the treasury section when it shows a month with eight platforms on every day.
import { sampleFullMonth } from '#widgets/payouts/payouts.fixture.ts'
import { openPortal } from '../support/portal.ts'
import { printMedians } from './measure.ts'

await using portal = await openPortal({ as: 'admin', path: '/s/tesoreria?vista=Cobros' })
const { page } = portal
await page.route(/calendario\/data\?.*mes=/, (route) =>
  route.fulfill({ json: sampleFullMonth(new URL(route.request().url()).searchParams.get('mes') ?? '') }),
)
const calendar = page.locator('[data-widget=calendario]')
await calendar.getByRole('grid').scrollIntoViewIfNeeded()
await page.waitForLoadState('networkidle')

/** Opens the next month, and returns the time from the end of its response to the first frame that shows it. */
async function measureMonthChange(card: Element) {
  const nextPaint = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  const month = () => card.querySelector('[role=grid]')?.ariaLabel
  const before = month()
  const drawn = new Promise((resolve) => {
    new MutationObserver(() => month() !== before && resolve(nextPaint())).observe(card, {
      attributes: true,
      subtree: true,
    })
  })
  performance.clearResourceTimings()
  card.querySelector<HTMLElement>('[aria-label=Adelante]')?.click()
  await drawn
  const end = performance.now()
  const response = performance.getEntriesByType('resource').find(({ name }) => name.includes('mes='))
  if (card.querySelectorAll('td button').length < 28 * 8) throw new Error('The month is not full.')
  return end - (response as PerformanceResourceTiming).responseEnd
}

await printMedians(
  async () => ({ 'a full month rendered after its data (ms)': await calendar.evaluate(measureMonthChange) }),
  {
    'a full month rendered after its data (ms)': 100,
  },
)
