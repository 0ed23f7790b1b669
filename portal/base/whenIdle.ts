/** Runs `work` once the page has nothing better to do, within a second. What it gives calls that off. */
export function whenIdle(work: () => void): () => void {
  if ('requestIdleCallback' in globalThis) {
    const request = requestIdleCallback(work, { timeout: 1000 })
    return () => cancelIdleCallback(request)
  }
  const timer = setTimeout(work, 800)
  return () => clearTimeout(timer)
}
