/**
 * Runs in the page. Returns the time from an endpoint's last response until its table is painted. The timeout after an
 * animation frame runs when that frame is painted.
 */
export async function measureTimeToTable(endpoint: string) {
  do await new Promise(requestAnimationFrame)
  while (!document.querySelector('tbody tr[tabindex]'))
  await new Promise((resolve) => setTimeout(resolve))
  const answers = performance.getEntriesByName(location.origin + endpoint) as PerformanceResourceTiming[]
  return performance.now() - (answers.at(-1)?.responseEnd ?? Number.NaN)
}
