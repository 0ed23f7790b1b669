/*
 * Opens a tab in a new browser context and drives it through raw protocol messages. Cookies are
 * copied before the tab exists, and local storage is filled by a script that runs ahead of the
 * page's own. Every command goes through `send`, which numbers it and waits for the reply with
 * that number. The caller gets three functions, to navigate, to run code in the page and to
 * dispose of the context.
 */
import type { BrowserContext } from 'playwright'

type Reply = { result?: { result: { value: unknown } }; error?: { message: string } }

/**
 * Opens a page with the cookies and storage of a context, four times slower than this computer. Unlike Playwright's own
 * pages, it keeps no copy of every response, which would take over 100 ms for 2 MB.
 */
export async function openPlainPage(context: BrowserContext) {
  const browser = await context.browser()?.newBrowserCDPSession()
  if (!browser) throw new Error('This context has no browser of its own')
  const { cookies, origins } = await context.storageState()
  const { browserContextId } = await browser.send('Target.createBrowserContext')
  await browser.send('Storage.setCookies', { browserContextId, cookies })
  const place = { browserContextId, width: 1440, height: 900 }
  const { targetId } = await browser.send('Target.createTarget', { url: 'about:blank', ...place })
  const { sessionId } = await browser.send('Target.attachToTarget', { targetId })

  // A command's id is its index in this list: `push` returns the new length, so the first command
  // gets 1 - 1 = 0. Events carry no id, find no entry and are ignored.
  const pendingReplies: Array<(reply: Reply) => void> = []
  browser.on('Target.receivedMessageFromTarget', ({ message }) => {
    const { id, ...reply } = JSON.parse(message)
    pendingReplies[id]?.(reply)
  })
  async function send(method: string, params: object) {
    const reply = Promise.withResolvers<Reply>()
    const message = JSON.stringify({ id: pendingReplies.push(reply.resolve) - 1, method, params })
    await browser?.send('Target.sendMessageToTarget', { sessionId, message })
    const { result, error } = await reply.promise
    if (error) throw new Error(`${method}: ${error.message}`)
    // Only an evaluation has a value nested this deep. Other commands resolve to undefined.
    return result?.result?.value
  }

  const stored = JSON.stringify(origins.flatMap(({ localStorage }) => localStorage))
  const source = `for (const { name, value } of ${stored}) localStorage.setItem(name, value)`
  await send('Page.enable', {})
  await send('Page.addScriptToEvaluateOnNewDocument', { source })
  const { userAgent } = await browser.send('Browser.getVersion')
  await send('Emulation.setUserAgentOverride', { userAgent, acceptLanguage: 'es-AR' })
  await send('Emulation.setFocusEmulationEnabled', { enabled: true })
  await send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return {
    // Resolves once the navigation has been accepted, not when the page has loaded, so callers
    // must wait for the content themselves.
    goto: (url: string) => send('Page.navigate', { url }),
    // The function travels as its source text and the input as JSON. It cannot use variables from
    // around it, and its result must be serializable too.
    evaluate: <Input, Output>(run: (input: Input) => Output | Promise<Output>, input: Input) =>
      send('Runtime.evaluate', {
        expression: `(${run})(${JSON.stringify(input)})`,
        awaitPromise: true,
        returnByValue: true,
      }) as Promise<Output>,
    close: () => browser.send('Target.disposeBrowserContext', { browserContextId }),
  }
}
