/** Runs `work` when the browser is idle, within a second at the latest. Returns a function that cancels it. */
export function runWhenIdle(work: () => void): () => void {
  if ('requestIdleCallback' in globalThis) {
    const request = requestIdleCallback(work, { timeout: 1000 })
    return () => cancelIdleCallback(request)
  }
  const timer = setTimeout(work, 800)
  return () => clearTimeout(timer)
}
