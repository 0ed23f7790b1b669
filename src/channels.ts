import { type IpcMainInvokeEvent, ipcMain, type WebContents } from 'electron'
import type { PortalEvents, PortalRequests } from './bridge-contract.ts'
import { ACCESS_DENIED, showsPortal, trustedSender } from './policy.ts'

type Handler<Result> = (
  message: IpcMainInvokeEvent,
  argument: unknown,
) => [Result] extends [undefined] ? void | Promise<void> : Result | Promise<Result>

/** Registers the handler of a portal request. Requests from any other page are rejected. */
export function handlePortalRequest<Channel extends keyof PortalRequests>(
  channel: Channel,
  handler: Handler<PortalRequests[Channel]>,
) {
  ipcMain.handle(channel, (message, argument) => {
    if (!trustedSender(message)) throw new Error(ACCESS_DENIED)
    return handler(message, argument)
  })
}

/** Sends an event to the portal. Does nothing if the view shows another page, which could listen too. */
export function sendToPortal<Channel extends keyof PortalEvents>(
  page: WebContents | undefined,
  channel: Channel,
  ...payload: PortalEvents[Channel]
) {
  if (page && !page.isDestroyed() && showsPortal(page, page.getURL())) page.send(channel, ...payload)
}
