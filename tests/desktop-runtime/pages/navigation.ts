import type { CDPSession, Page } from 'playwright'
import type { WebContents } from '../electron/web-contents.ts'
import { emitCancellable, type Machine } from '../machine.ts'
import { toChromiumAddress, toProgramAddress } from './addresses.ts'

export type PageParts = {
  machine: Machine
  contents: WebContents
  page: Page
  cdp: CDPSession
  /** The id of the main frame. */
  frameId: string
  evaluate(expression: string, worldName?: string): Promise<unknown>
}

// Chromium's error codes for loads that were aborted or failed.
const ABORTED = -3
const FAILED = -2

/** Converts Chromium's events to Electron's, and loads the pages that the program requests. */
export function followNavigation({ machine, contents, page, cdp, frameId, evaluate }: PageParts) {
  const { pageState, mainFrame } = contents
  /** The address to which the program itself is navigating, as Chromium reports it. */
  let ownTarget: string | undefined
  let onErrorPage = false
  let lastLoad: string | undefined
  let reports: Promise<unknown> = Promise.resolve()

  /** Emits an event to the program. First updates what the program can read synchronously, such as `canGoBack`. */
  function report(event: string, ...details: unknown[]) {
    reports = reports
      .then(async () => {
        const { currentIndex, entries } = await cdp.send('Page.getNavigationHistory')
        // Chromium starts with a blank page, which does not belong to the history.
        pageState.canGoBack = currentIndex > 1
        pageState.canGoForward = currentIndex < entries.length - 1
        if (event === 'did-finish-load') pageState.title = String(await evaluate('document.title'))
      })
      .catch(() => {})
      .then(() => {
        if (event.endsWith('-loading')) pageState.loading = event === 'did-start-loading'
        contents.emit(event, {}, ...details)
      })
  }

  function reportArrival(event: string, address: string) {
    if (address === ownTarget) ownTarget = undefined
    mainFrame.url = toProgramAddress(machine.scheme, address)
    if (!onErrorPage) report(event, mainFrame.url)
  }

  cdp.on('Page.frameStartedLoading', (event) => event.frameId === frameId && report('did-start-loading'))
  cdp.on('Page.frameStoppedLoading', (event) => event.frameId === frameId && report('did-stop-loading'))
  cdp.on('Page.loadEventFired', () => onErrorPage || report('did-finish-load'))
  cdp.on('Page.navigatedWithinDocument', (event) => {
    if (event.frameId === frameId) reportArrival('did-navigate-in-page', event.url)
  })
  cdp.on('Page.frameNavigated', ({ frame }) => {
    // The result of a `javascript:` address is a new document of the same load. Electron reports no event for it.
    if (frame.id !== frameId || frame.loaderId === lastLoad) return
    lastLoad = frame.loaderId
    onErrorPage = Boolean(frame.unreachableUrl)
    reportArrival('did-navigate', frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? ''))
    report('did-frame-navigate')
  })
  for (const event of ['Page.javascriptDialogOpening', 'Page.javascriptDialogClosed'] as const)
    cdp.on(event, () => contents.debugger.emit('message', {}, event))
  page.on('dialog', (dialog) => {
    // The page asks to stay open, for example because of unsaved changes. Close it only if the program insists.
    const leaves = dialog.type() === 'beforeunload' && !emitCancellable(contents, 'will-prevent-unload')
    if (!leaves) pageState.closing = false
    void (leaves ? dialog.accept() : dialog.dismiss()).catch(() => {})
  })
  page.on('requestfailed', (request) => {
    if (!request.isNavigationRequest()) return
    const reason = request.failure()?.errorText.replace('net::', '')
    const url = toProgramAddress(machine.scheme, request.url())
    report('did-fail-load', reason === 'ERR_ABORTED' ? ABORTED : FAILED, reason, url, !request.frame().parentFrame())
  })

  async function navigateAsProgram(url: string, navigate: (target: string) => Promise<unknown>) {
    ownTarget = new URL(toChromiumAddress(machine.scheme, url)).href
    try {
      await navigate(ownTarget)
    } finally {
      await reports
    }
  }

  /** As in Electron, a load fails if the page starts another navigation before it has finished. */
  async function failIfReplaced(navigate: () => Promise<unknown>) {
    const { promise, reject } = Promise.withResolvers<never>()
    let departures = 0
    function rejectSecondNavigation(departure: { frameId: string; url: string; navigationType: string }) {
      if (departure.frameId !== frameId || /sameDocument/i.test(departure.navigationType)) return
      departures += 1
      if (departures > 1)
        reject(Object.assign(new Error(`ERR_ABORTED loading ${departure.url}`), { code: 'ERR_ABORTED' }))
    }
    cdp.on('Page.frameStartedNavigating', rejectSecondNavigation)
    await Promise.race([navigate(), promise]).finally(() =>
      cdp.off('Page.frameStartedNavigating', rejectSecondNavigation),
    )
  }

  return {
    /** Returns true once for each load that the program itself started. Electron emits no `will-navigate` for it. */
    takeOwnLoad(address: string) {
      const taken = address === ownTarget
      if (taken) ownTarget = undefined
      return taken
    },
    async load(url: string) {
      await navigateAsProgram(url, (target) => failIfReplaced(() => page.goto(target, { timeout: 0 })))
      pageState.title = await page.title().catch(() => '')
    },
    reload: () => navigateAsProgram(mainFrame.url, () => cdp.send('Page.reload')),
    async goBy(by: number) {
      const { currentIndex, entries } = await cdp.send('Page.getNavigationHistory')
      const entry = entries[currentIndex + by]
      if (entry)
        await navigateAsProgram(entry.url, () => cdp.send('Page.navigateToHistoryEntry', { entryId: entry.id }))
    },
  }
}
