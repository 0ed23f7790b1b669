import type { BrowserContext } from 'playwright'

/** Collects what Chromium blocks under a content policy. A story that provokes it takes its entries out of the list. */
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
    // When the story has failed over it already, this error is wrapped in one that does not show it.
    console.error(failure.message)
    throw failure
  }

  return { policyViolations, failOnViolations }
}
