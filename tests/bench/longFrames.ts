import type { Page } from 'playwright'

/** Returns a function that resolves to the longest frame since its last call, or to 0 if none took over 50 ms. */
export async function watchLongFrames(page: Page) {
  const frames = await page.evaluateHandle(() => {
    const seen = [0]
    const observer = new PerformanceObserver((list) => seen.push(...list.getEntries().map(({ duration }) => duration)))
    observer.observe({ type: 'long-animation-frame' })
    return seen
  })
  return () => frames.evaluate((seen) => Math.max(0, ...seen.splice(0)))
}
