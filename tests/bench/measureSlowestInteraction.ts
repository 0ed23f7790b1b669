import type { Page } from 'playwright'

/**
 * Resolves to the longest time from a key press or click to the next paint. The browser measures it, and reports
 * nothing under 16 ms: then the result is 0.
 */
export async function measureSlowestInteraction(page: Page, act: () => Promise<void>) {
  const durations = await page.evaluateHandle(() => {
    const seen = [0]
    const note = (entries: PerformanceEntryList) =>
      seen.push(...entries.filter(({ name }) => /key|click/.test(name)).map(({ duration }) => duration))
    new PerformanceObserver((list) => note(list.getEntries())).observe({
      type: 'event',
      durationThreshold: 16,
    } as PerformanceObserverInit)
    return seen
  })
  await act()
  await page.waitForTimeout(500)
  return Math.max(...(await durations.jsonValue()))
}
