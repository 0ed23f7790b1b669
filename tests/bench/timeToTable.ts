/**
 * Runs in the page: the time from an endpoint's latest answer to its table's first picture. A frame is on screen when
 * the task after its animation callback begins.
 */
export async function timeToTable(endpoint: string) {
  do await new Promise(requestAnimationFrame)
  while (!document.querySelector('tbody tr[tabindex]'))
  await new Promise((resolve) => setTimeout(resolve))
  const answers = performance.getEntriesByName(location.origin + endpoint) as PerformanceResourceTiming[]
  return performance.now() - (answers.at(-1)?.responseEnd ?? Number.NaN)
}
