import { type Browser, type BrowserContext, type BrowserContextOptions, chromium } from 'playwright'
import { chromiumLaunchOptions } from '#scripts/chromium.ts'
import { moveMouseBeforeClicks } from './moveMouseBeforeClicks.ts'
import { STEP_LIMIT_MS } from './timeouts.ts'

let running: Promise<Browser> | undefined
let holders = 0

/**
 * Keeps the shared Chromium open until the returned function is called. The last of these calls closes Chromium, so
 * that the script can end.
 */
export function keepBrowserOpen() {
  holders += 1
  return async () => {
    holders -= 1
    if (holders > 0) return
    const last = running
    running = undefined
    await (await last)?.close()
  }
}

/**
 * Closes a context. First removes its routes: if a route were still handling a request, the test run would fail after
 * its last test.
 */
async function removeRoutesAndClose(context: BrowserContext) {
  const routed = [context, ...context.pages()]
  await Promise.all(routed.map((each) => each.unrouteAll({ behavior: 'ignoreErrors' })))
  await context.close()
}

/** Opens a browser context with its own cookies and storage. All contexts share one Chromium, which starts slowly. */
export async function openBrowserContext(options: BrowserContextOptions) {
  const release = keepBrowserOpen()
  running ??= chromium.launch(chromiumLaunchOptions())
  try {
    const context = await (await running).newContext(options)
    context.setDefaultTimeout(STEP_LIMIT_MS)
    await context.addInitScript(moveMouseBeforeClicks)
    return { context, closeContext: () => removeRoutesAndClose(context).finally(release) }
  } catch (error) {
    await release()
    throw error
  }
}
