// The functions with which a page's bridge script calls the main process. Both bridge scripts include them.
import { ipcRenderer } from 'electron'
import type { BridgeEvents, BridgeRequests } from './bridge-contract.ts'

const ELECTRON_ERROR_PREFIX = /^Error invoking remote method '[^']*': (\w*Error: )?/

/** Sends a request to the main process. An error has the handler's own message, which may be shown to the user. */
export function callMainProcess<Channel extends keyof BridgeRequests>(channel: Channel, ...argument: unknown[]) {
  const response: Promise<BridgeRequests[Channel]> = ipcRenderer.invoke(channel, ...argument)
  return response.catch((error: Error) => Promise.reject(new Error(error.message.replace(ELECTRON_ERROR_PREFIX, ''))))
}

/**
 * Returns a function that subscribes to a channel. The callback does not get the event object, because a page could use
 * it to reach every other channel.
 */
export function createChannelSubscriber<Channel extends keyof BridgeEvents>(channel: Channel) {
  return (callback: (...payload: BridgeEvents[Channel]) => void) => {
    const listener = (_message: unknown, ...payload: unknown[]) => callback(...(payload as BridgeEvents[Channel]))
    ipcRenderer.on(channel, listener)
    return () => void ipcRenderer.removeListener(channel, listener)
  }
}
