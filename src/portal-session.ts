import { app, type BrowserWindow, Notification, net, type Session, session, shell } from 'electron'
import { abortAbandonedReads } from './abandoned-reads.ts'
import { guardClientCertificates } from './client-certificates.ts'
import { trackDownload } from './downloads.ts'
import { confirmPermission } from './message-boxes.ts'
import { installPermissions } from './permissions.ts'
import { type Origins, PORTAL_PARTITION, PORTAL_SCHEME } from './policy.ts'
import { PORTAL_FOLDER } from './program-files.ts'
import { createAppHandler } from './protocol.ts'
import { createSessionFetch, type FetchRemote } from './session-fetch.ts'
import { windowForPortal } from './window.ts'

/**
 * Returns a `fetchRemote` that deletes the cookies if the program quits before the server has responded to a sign-out.
 * Without a network, the account would otherwise stay open for the next person at the computer.
 */
function endSignOutAtQuit(portalSession: Session, fetchRemote: FetchRemote): FetchRemote {
  let isSigningOut = false
  app.on('will-quit', (event) => {
    if (!isSigningOut) return
    event.preventDefault()
    void portalSession.clearStorageData({ storages: ['cookies'] }).finally(() => app.exit())
  })
  return async (url, request) => {
    const isSignOut = url.endsWith('/api/auth/logout')
    if (isSignOut) isSigningOut = true
    const response = await fetchRemote(url, request)
    // If the request fails, the user still wants to sign out.
    if (isSignOut) isSigningOut = false
    return response
  }
}

/** Opens the only session that has the server's cookies and can load the portal. */
export function openPortalSession(origins: Origins, mainWindow: () => BrowserWindow | undefined) {
  const portalSession = session.fromPartition(PORTAL_PARTITION)
  const fetchRemote = createSessionFetch(net, portalSession)
  const fetchForPage = abortAbandonedReads(portalSession.webRequest, endSignOutAtQuit(portalSession, fetchRemote))
  const handler = createAppHandler({ root: PORTAL_FOLDER, origins, fetchRemote: fetchForPage })
  portalSession.protocol.handle(PORTAL_SCHEME, handler)
  installPermissions(portalSession, confirmPermission)
  guardClientCertificates(origins.serverUrl, portalSession)
  portalSession.on('will-download', (_event, item, page) => {
    const window = windowForPortal(page) ?? mainWindow()
    // If a link in a new window turned out to be a download, that window is empty: close it after the download.
    if (window !== mainWindow() && !page.getURL()) item.once('done', () => window?.isDestroyed() || window?.close())
    trackDownload(item, {
      window,
      downloadsFolder: app.getPath('downloads'),
      createNotification: (options) => new Notification(options),
      showInFolder: (path) => shell.showItemInFolder(path),
    })
  })
  return { session: portalSession, fetchRemote }
}
