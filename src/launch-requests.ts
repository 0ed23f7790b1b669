import { app, type BrowserWindow, type WebContents } from 'electron'
import { handlePortalRequest, sendToPortal } from './channels.ts'
import { createPendingLaunch, parseLaunchArgs } from './launch.ts'
import { bringToFront, portalContents } from './window.ts'

const parseArguments = (argv: string[]) => parseLaunchArgs(argv, { defaultApp: Boolean(process.defaultApp) })

/**
 * Collects what the user starts the program for, such as attaching files. Call it before Electron is ready, so that no
 * request of a second start is missed.
 */
export function collectLaunchRequests(mainWindow: () => BrowserWindow | undefined) {
  const launchOptions = parseArguments(process.argv)
  /** The pages that have already asked for a launch request. They are told when there is another one. */
  const portalReady = new WeakSet<WebContents>()
  const pendingLaunch = createPendingLaunch(launchOptions, () => {
    const page = portalContents(mainWindow())
    if (page && portalReady.has(page)) sendToPortal(page, 'desktop:launch-available')
  })

  app.on('second-instance', (_event, argv) => {
    bringToFront(mainWindow())
    pendingLaunch.merge(parseArguments(argv))
  })
  handlePortalRequest('desktop:launch-take', ({ sender }) => {
    portalReady.add(sender)
    return pendingLaunch.take()
  })
  return launchOptions
}
