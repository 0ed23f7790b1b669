import type { Page } from 'playwright'

/** Gives a function that tells the longest frame since it was last asked: 0 when none took over 50 ms. */
export async function watchLongFrames(page: Page) {
  const frames = await page.evaluateHandle(() => {
    const seen = [0]
    const observer = new PerformanceObserver((list) => seen.push(...list.getEntries().map(({ duration }) => duration)))
    observer.observe({ type: 'long-animation-frame' })
    return seen
  })
  return () => frames.evaluate((seen) => Math.max(0, ...seen.splice(0)))
}
