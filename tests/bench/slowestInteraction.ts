import type { Page } from 'playwright'

/**
 * Resolves to the longest time from a key press or click to the next paint, as the browser counts it (0 if under 16
 * ms).
 */
export async function slowestInteraction(page: Page, act: () => Promise<void>) {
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
