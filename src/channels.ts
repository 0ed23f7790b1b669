import { type IpcMainInvokeEvent, ipcMain, type WebContents } from 'electron'
import type { PortalEvents, PortalRequests } from './bridge-contract.ts'
import { ACCESS_DENIED, isFromPortal, showsPortal } from './policy.ts'

type Handler<Answer> = (
  message: IpcMainInvokeEvent,
  argument: unknown,
) => [Answer] extends [undefined] ? void | Promise<void> : Answer | Promise<Answer>

/** The one door for the portal's requests: no handler runs for any other page. */
export function handlePortalRequest<Channel extends keyof PortalRequests>(
  channel: Channel,
  handler: Handler<PortalRequests[Channel]>,
) {
  ipcMain.handle(channel, (message, argument) => {
    if (!isFromPortal(message)) throw new Error(ACCESS_DENIED)
    return handler(message, argument)
  })
}

/** Does nothing when the portal is gone. A sign-in page in its place can subscribe too, and must hear nothing. */
export function sendToPortal<Channel extends keyof PortalEvents>(
  page: WebContents | undefined,
  channel: Channel,
  ...payload: PortalEvents[Channel]
) {
  if (page && !page.isDestroyed() && showsPortal(page, page.getURL())) page.send(channel, ...payload)
}
