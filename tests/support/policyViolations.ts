import type { BrowserContext } from 'playwright'

/**
 * Collects what Chromium blocks because of a content policy. A test that causes this on purpose removes the entries.
 */
export function watchContentPolicy(context: BrowserContext) {
  const policyViolations: string[] = []
  context.on('console', (message) => {
    if (message.type() === 'error' && /Content Security Policy/.test(message.text()))
      policyViolations.push(message.text())
  })

  function failOnViolations() {
    if (policyViolations.length === 0) return
    const failure = new Error(
      `The content policy (portal/core/contentPolicy.ts) was violated:\n${policyViolations.join('\n')}`,
    )
    // If the test has already failed because of it, this error is wrapped in another one that does not show it.
    console.error(failure.message)
    throw failure
  }

  return { policyViolations, failOnViolations }
}
