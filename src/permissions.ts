import type { Session, WebContents } from 'electron'
import { isPortalPage, showsPortal } from './policy.ts'

/** Permission to write to the clipboard, but not to read it. Every copy button needs it. */
const CLIPBOARD_WRITE = 'clipboard-sanitized-write'
const PORTAL_PERMISSIONS = ['media', 'notifications', CLIPBOARD_WRITE]
/** The origin of Chromium's own PDF viewer, which no page can have. */
const PDF_VIEWER = 'chrome-extension://mhjfbmdgcfjbbpaeojofohoefgiehjai/'

const isFromPortal = (page: WebContents | null, requestingUrl: string) =>
  page !== null && showsPortal(page, page.getURL()) && isPortalPage(requestingUrl)

function permissionDialogText(permission: string, mediaTypes: string[] = []): string | undefined {
  if (permission === 'notifications') return '¿Permitís mostrar notificaciones de BRIVOK AI?'
  const microphoneOnly = permission === 'media' && mediaTypes.length > 0 && mediaTypes.every((type) => type === 'audio')
  return microphoneOnly ? '¿Permitís usar el micrófono para dictar?' : undefined
}

/** Asks the user about the microphone and notifications, allows copying, and denies all other permissions. */
export function installPermissions(session: Session, ask: (question: string) => Promise<boolean>) {
  let requestingPermission = false

  async function askOneAtATime(question: string | undefined): Promise<boolean> {
    if (!question || requestingPermission) return false
    requestingPermission = true
    const granted = await ask(question).catch(() => false)
    requestingPermission = false
    return granted
  }

  session.setPermissionCheckHandler((page, permission, origin) => {
    // Let the PDF viewer write a changed PDF to the file that the user has chosen. Otherwise the file would be empty.
    if (permission === 'fileSystem') return origin === PDF_VIEWER
    return isFromPortal(page, origin) && PORTAL_PERMISSIONS.includes(permission)
  })
  session.setPermissionRequestHandler((page, permission, callback, details) => {
    if (!isFromPortal(page, details.requestingUrl)) return callback(false)
    if (permission === CLIPBOARD_WRITE) return callback(true)
    void askOneAtATime(permissionDialogText(permission, 'mediaTypes' in details ? details.mediaTypes : [])).then(
      callback,
    )
  })
}
