// The page's end of the channels, bundled into both bridge scripts.
import { ipcRenderer } from 'electron'
import type { BridgeEvents, BridgeRequests } from './bridge-contract.ts'

const RUNTIME_PREFIX = /^Error invoking remote method '[^']*': (\w*Error: )?/

/** Rejects with the handler's own sentence, fit to be shown. */
export function request<Channel extends keyof BridgeRequests>(channel: Channel, ...argument: unknown[]) {
  const answer: Promise<BridgeRequests[Channel]> = ipcRenderer.invoke(channel, ...argument)
  return answer.catch((error: Error) => Promise.reject(new Error(error.message.replace(RUNTIME_PREFIX, ''))))
}

/** The callback gets the payload alone: the message itself would hand the page every channel. */
export function subscription<Channel extends keyof BridgeEvents>(channel: Channel) {
  return (callback: (...payload: BridgeEvents[Channel]) => void) => {
    const listener = (_message: unknown, ...payload: unknown[]) => callback(...(payload as BridgeEvents[Channel]))
    ipcRenderer.on(channel, listener)
    return () => void ipcRenderer.removeListener(channel, listener)
  }
}
