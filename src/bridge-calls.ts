// The page's side of the IPC channels. It is bundled into both bridge scripts.
import { ipcRenderer } from 'electron'
import type { BridgeEvents, BridgeRequests } from './bridge-contract.ts'

const RUNTIME_PREFIX = /^Error invoking remote method '[^']*': (\w*Error: )?/

/** Rejects with the handler's own error message, which may be shown to the user. */
export function invokeMain<Channel extends keyof BridgeRequests>(channel: Channel, ...argument: unknown[]) {
  const response: Promise<BridgeRequests[Channel]> = ipcRenderer.invoke(channel, ...argument)
  return response.catch((error: Error) => Promise.reject(new Error(error.message.replace(RUNTIME_PREFIX, ''))))
}

/** Passes only the payload to the callback. With the event object the page could use every channel. */
export function createSubscription<Channel extends keyof BridgeEvents>(channel: Channel) {
  return (callback: (...payload: BridgeEvents[Channel]) => void) => {
    const listener = (_message: unknown, ...payload: unknown[]) => callback(...(payload as BridgeEvents[Channel]))
    ipcRenderer.on(channel, listener)
    return () => void ipcRenderer.removeListener(channel, listener)
  }
}
