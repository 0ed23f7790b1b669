import type { Page } from 'playwright'

/** The longest time from a key or a click to the next picture, as the browser counts it; 0 when under 16 ms. */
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
