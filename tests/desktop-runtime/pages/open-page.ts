import { offerDownload } from '../electron/download.ts'
import type { WebContents } from '../electron/web-contents.ts'
import type { Machine } from '../machine.ts'
import { toProgramAddress } from './addresses.ts'
import { installBridge } from './bridge.ts'
import { followNavigation } from './navigation.ts'
import { guardRequests } from './requests.ts'

/** Opens the Chromium page for one `WebContents`. */
export async function openPage(machine: Machine, contents: WebContents, preload?: string) {
  const context = await contents.session.context()
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  const [{ frameTree }] = await Promise.all([
    cdp.send('Page.getFrameTree'),
    cdp.send('Page.enable'),
    cdp.send('Runtime.enable'),
  ])
  const frameId = frameTree.frame.id

  async function evaluate(expression: string, worldName?: string) {
    const world = worldName ? await cdp.send('Page.createIsolatedWorld', { frameId, worldName }) : undefined
    const { result, exceptionDetails } = await cdp.send('Runtime.evaluate', {
      expression,
      contextId: world?.executionContextId,
      awaitPromise: true,
      returnByValue: true,
    })
    // As in Electron, do not pass on a script's error. In an isolated world, a script that fails returns undefined.
    if (exceptionDetails && !world) throw new Error('Script failed to execute.')
    return exceptionDetails ? undefined : result.value
  }

  const opened = { machine, contents, page, cdp, frameId, evaluate }
  const navigation = followNavigation(opened)
  await guardRequests(opened, navigation)
  const bridge = preload ? await installBridge(opened, preload) : undefined

  page.on('pageerror', (error) => machine.pageErrors.push(error))
  page.on('crash', () => contents.emit('render-process-gone', {}, { reason: 'crashed', exitCode: 1 }))
  page.on('download', (download) => {
    void offerDownload(machine, contents, download, toProgramAddress(machine.scheme, download.url()))
  })
  return { page, cdp, evaluate, navigation, bridge }
}
