import type { BrowserContext } from 'playwright'

/**
 * Collects what Chromium blocks because of a content policy. If a test causes a violation on purpose, it removes the
 * entry.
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
    // Print the message, because the test runner hides this error's message if the test has already failed.
    console.error(failure.message)
    throw failure
  }

  return { policyViolations, failOnViolations }
}
