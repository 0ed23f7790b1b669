import { app, type BrowserWindow, Notification, net, session, shell } from 'electron'
import { abortAbandonedReads } from './abandoned-reads.ts'
import { guardClientCertificates } from './client-certificates.ts'
import { trackDownload } from './downloads.ts'
import { confirmPermission } from './message-boxes.ts'
import { installPermissions } from './permissions.ts'
import { type Origins, PORTAL_PARTITION, PORTAL_SCHEME } from './policy.ts'
import { PORTAL_FOLDER } from './program-files.ts'
import { createAppHandler } from './protocol.ts'
import { createSessionFetch } from './session-fetch.ts'
import { windowForPortal } from './window.ts'

/** Opens the only session that has the server's cookies and can load the portal. */
export function openPortalSession(origins: Origins, mainWindow: () => BrowserWindow | undefined) {
  const portalSession = session.fromPartition(PORTAL_PARTITION)
  const fetchRemote = createSessionFetch(net, portalSession)
  const fetchForPage = abortAbandonedReads(portalSession.webRequest, fetchRemote)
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
