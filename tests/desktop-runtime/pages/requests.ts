import { emitCancellable } from '../machine.ts'
import { toProgramAddress } from './addresses.ts'
import type { followNavigation, PageParts } from './navigation.ts'

const BINDING = 'standInLeave'

/** Runs in the page. Reports new windows and links for other programs, for which Chromium sends no request. */
function reportNavigations(binding: string) {
  const send = (globalThis as unknown as Record<string, (message: string) => void>)[binding]
  const report = (kind: string, url: string | URL) => send?.(JSON.stringify([kind, new URL(url, location.href).href]))
  window.open = (url) => report('window', url || 'about:blank') ?? null
  addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[target=_blank][href]')
    if (!link || link.hasAttribute('download') || event.defaultPrevented) return
    event.preventDefault()
    report('window', link.href)
  })
  if (window !== top) return
  navigation.addEventListener('navigate', (event) => {
    if (/^(https?|file|blob|about|data):/.test(event.destination.url)) return
    event.preventDefault()
    report('navigate', event.destination.url)
  })
}

/**
 * Asks the program before each navigation, redirect and new window. If the page's session has a request filter, asks
 * before every request.
 */
export async function guardRequests(parts: PageParts, navigation: ReturnType<typeof followNavigation>) {
  const { machine, contents, page, cdp, frameId } = parts
  const { session } = contents

  const isAllowed = (event: string, url: string) => emitCancellable(contents, event, { url, isMainFrame: true }, url)

  function askToOpenWindow(address: string) {
    const details = { url: toProgramAddress(machine.scheme, address) } as Electron.HandlerDetails
    if (contents.isDestroyed() || contents.windowOpenHandler?.(details).action === 'deny') return
    throw new Error(`The stand-in opens no window of its own accord, and the program allowed one for ${address}.`)
  }

  const passesFilter = (url: string) =>
    new Promise<boolean>((resolve) => {
      if (!session.requestFilter) return resolve(true)
      session.requestFilter({ url } as Electron.OnBeforeRequestListenerDetails, ({ cancel }) => resolve(!cancel))
    })

  cdp.on('Fetch.requestPaused', async ({ requestId, request, redirectedRequestId, ...paused }) => {
    const address = request.url + (request.urlFragment ?? '')
    const url = toProgramAddress(machine.scheme, address)
    const allowed =
      paused.resourceType !== 'Document' ||
      paused.frameId !== frameId ||
      (redirectedRequestId
        ? isAllowed('will-redirect', url)
        : navigation.takeOwnLoad(address) || isAllowed('will-navigate', url))
    const answered =
      allowed && (await passesFilter(url))
        ? cdp.send('Fetch.continueRequest', { requestId })
        : cdp.send('Fetch.failRequest', { requestId, errorReason: allowed ? 'BlockedByClient' : 'Aborted' })
    // The page may have cancelled the request in the meantime.
    await answered.catch(() => {})
  })
  cdp.on('Runtime.bindingCalled', ({ name, payload }) => {
    if (name !== BINDING) return
    const [kind, url]: [string, string] = JSON.parse(payload)
    if (kind === 'window') askToOpenWindow(url)
    else if (isAllowed('will-navigate', url) && url.startsWith(`${machine.scheme}:`))
      navigation.load(url).catch(() => {})
  })
  // Forms can still make Chromium open a window, as can links that are not in the document.
  cdp.on('Page.windowOpen', ({ url }) => askToOpenWindow(url))
  page.on('popup', (popup) => void popup.close().catch(() => {}))

  await Promise.all([
    cdp.send('Fetch.enable', { patterns: [session.requestFilter ? {} : { resourceType: 'Document' }] }),
    cdp.send('Runtime.addBinding', { name: BINDING }),
    cdp.send('Page.addScriptToEvaluateOnNewDocument', { source: `(${reportNavigations})('${BINDING}')` }),
  ])
}
