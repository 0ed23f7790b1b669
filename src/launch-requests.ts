import { app, type BrowserWindow, type WebContents } from 'electron'
import { handlePortalRequest, sendToPortal } from './channels.ts'
import { createPendingLaunch, parseLaunchArgs } from './launch.ts'
import { bringToFront, portalContents } from './window.ts'

const parse = (argv: string[]) => parseLaunchArgs(argv, { defaultApp: Boolean(process.defaultApp) })

/** Must run before the runtime is ready: the Explorer's other starts arrive right behind the first. */
export function installLaunchRequests(mainWindow: () => BrowserWindow | undefined) {
  const launchOptions = parse(process.argv)
  /** Pages that have asked once, and so are listening. */
  const portalReady = new WeakSet<WebContents>()
  const pendingLaunch = createPendingLaunch(launchOptions, () => {
    const page = portalContents(mainWindow())
    if (page && portalReady.has(page)) sendToPortal(page, 'desktop:launch-available')
  })

  app.on('second-instance', (_event, argv) => {
    bringToFront(mainWindow())
    pendingLaunch.merge(parse(argv))
  })
  handlePortalRequest('desktop:launch-take', ({ sender }) => {
    portalReady.add(sender)
    return pendingLaunch.take()
  })
  return launchOptions
}
