import { randomUUID } from 'node:crypto'
import { session } from 'electron'
import { createFrame } from '../window.ts'
import { approvedUrl, grantedHost } from './hosts.ts'
import { type Network, startPinnedProxy } from './pinned-proxy.ts'

/** A frame window without a bridge, in a session of its own that lives in memory and reaches only granted sites. */
export async function openControlledWindow(granted: readonly string[], network: Network) {
  const partition = `computer-${randomUUID()}`
  const ownSession = session.fromPartition(partition)
  ownSession.setPermissionCheckHandler(() => false)
  ownSession.setPermissionRequestHandler((_page, _permission, answer) => answer(false))
  ownSession.on('will-download', (event) => event.preventDefault())
  ownSession.webRequest.onBeforeRequest(async ({ url }, answer) => {
    answer({ cancel: !/^(blob|data):/.test(url) && !(await approvedUrl(url, granted, network.resolve)) })
  })
  const proxy = await startPinnedProxy(granted, network)
  // Without the second rule the browser would go round the proxy for this machine's own addresses.
  await ownSession.setProxy({ proxyRules: `127.0.0.1:${proxy.port}`, proxyBypassRules: '<-loopback>' })

  const frame = createFrame({ partition, controlled: true })
  const { window, page } = frame
  page.setWebRTCIPHandlingPolicy('disable_non_proxied_udp')
  page.setWindowOpenHandler(() => ({ action: 'deny' }))
  page.on('will-attach-webview', (event) => event.preventDefault())
  // Stopping a navigation to load it again after a check would lose what a form sends. The request is checked above.
  page.on('will-navigate', (event) => {
    if (!grantedHost(event.url, granted)) event.preventDefault()
  })
  // The runtime shows no question, so a page that guards what was typed would keep the agent for good.
  page.on('will-prevent-unload', (event) => event.preventDefault())
  page.on('render-process-gone', () => setImmediate(() => window.isDestroyed() || window.destroy()))
  window.once('closed', () => {
    proxy.close()
    // The runtime holds on to a session until the program ends.
    ownSession.clearStorageData().catch(() => {})
  })
  return frame
}
