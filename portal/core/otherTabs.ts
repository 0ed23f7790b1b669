import type { QueryClient } from '@tanstack/react-query'
import { ages } from './cacheKeys.ts'

let channel: BroadcastChannel | undefined
/** One for both directions: a channel does not hear itself. */
const otherTabs = () => {
  channel ??= new BroadcastChannel('brivok.written')
  return channel
}

/** Says to the portal's other tabs and windows that somebody has changed the records here. */
export const tellOtherTabs = () => otherTabs().postMessage(null)

/**
 * Reads anew what this tab shows once another has written, so that no figure contradicts the one beside it. A tab that
 * nobody looks at waits until somebody does: ten open tabs must not ask for everything after each payment.
 */
export function followOtherTabs(cache: QueryClient): () => void {
  const listening = new AbortController()
  let outdated = false
  function readAnew() {
    if (!outdated || document.hidden) return
    outdated = false
    void cache.invalidateQueries({ predicate: ages })
  }
  const hear = () => {
    outdated = true
    readAnew()
  }
  otherTabs().addEventListener('message', hear, listening)
  document.addEventListener('visibilitychange', readAnew, listening)
  return () => listening.abort()
}
