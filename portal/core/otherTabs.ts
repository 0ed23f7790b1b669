import { onlineManager, type QueryClient } from '@tanstack/react-query'
import { businessToday, MINUTE_MS } from '#locale/calendar.ts'
import { canBecomeStale } from './cacheKeys.ts'

let channel: BroadcastChannel | undefined
/**
 * Returns the channel to the portal's other tabs. One is enough for both directions, because a channel does not receive
 * its own messages.
 */
const getChannel = () => {
  channel ??= new BroadcastChannel('brivok.written')
  return channel
}

function listenToMessages(listener: (message: MessageEvent) => unknown): () => void {
  const listening = new AbortController()
  getChannel().addEventListener('message', listener, listening)
  return () => listening.abort()
}
const listenFor = (message: string | null, listener: () => void) =>
  listenToMessages(({ data }) => data === message && listener())

/**
 * Tells the other tabs that the text `what` was removed from the composer or form `from`, so that it is not sent twice.
 * Waits until the current task has ended, because Firefox deletes the stored draft only then. If the other tabs received
 * the message earlier and saved a draft of their own, Firefox would delete that one.
 */
export const announceTextRemoved = (from: string, what: string) =>
  void setTimeout(() => getChannel().postMessage({ from, what }))
export const onTextRemovedInOtherTab = (from: string, listener: (what: string) => void) =>
  listenToMessages(({ data }) => data?.from === from && listener(data.what))

/** Tells the other tabs that records were changed in this one. */
export const announceChanges = () => getChannel().postMessage(null)

type SwitchState = 'goes' | 'went'
/** Tells the other tabs that a company switch begins (`goes`), and that it has ended or failed (`went`). */
export const announceCompanySwitch = (state: SwitchState) => getChannel().postMessage(state)
export const onCompanySwitch = (listener: (state: SwitchState) => void) =>
  listenToMessages(({ data }) => (data === 'goes' || data === 'went') && listener(data))

/** How long to wait for other tabs. A suspended tab does not respond, and a busy one responds late. */
const MAX_RESPONSE_MS = 500

/** Whether another tab has unsaved text that would be lost with the session. */
export async function hasUnsavedTextInOtherTab(): Promise<boolean> {
  const { promise, resolve } = Promise.withResolvers<boolean>()
  const stopListening = listenFor('typed', () => resolve(true))
  getChannel().postMessage('typed?')
  setTimeout(resolve, MAX_RESPONSE_MS, false)
  return promise.finally(stopListening)
}

/** Responds to `hasUnsavedTextInOtherTab` of other tabs, until the returned function is called. */
export const reportUnsavedText = (hasUnsavedText: () => boolean) =>
  listenFor('typed?', () => hasUnsavedText() && getChannel().postMessage('typed'))

/**
 * Returns the business day, five minutes late. If this computer's clock is ahead of the server's, the server would
 * otherwise return yesterday's figures once more.
 */
const delayedBusinessDay = (time: number) => businessToday(time - 5 * MINUTE_MS)

/** The age at which data is refetched, because nothing tells the portal what colleagues write. */
const MAX_AGE_MS = 30 * MINUTE_MS

/**
 * Refetches the visible data of this tab after a write in another tab, when a new day begins, and every half hour. A
 * hidden tab waits until it becomes visible: ten open tabs must not refetch everything after each payment.
 */
export function keepDataFresh(cache: QueryClient): () => void {
  let fetchedAt = Date.now()
  function refetchIfStale() {
    const now = Date.now()
    const isFresh = now - fetchedAt < MAX_AGE_MS && delayedBusinessDay(fetchedAt) === delayedBusinessDay(now)
    // Offline, the requests would only fail and mark all data as outdated, even after the connection is back.
    if (isFresh || document.hidden || !onlineManager.isOnline()) return
    fetchedAt = now
    void cache.invalidateQueries({ predicate: canBecomeStale })
  }
  const stopListening = listenFor(null, () => {
    fetchedAt = 0
    refetchIfStale()
  })
  document.addEventListener('visibilitychange', refetchIfStale)
  const stopWaiting = onlineManager.subscribe(refetchIfStale)
  const clock = setInterval(refetchIfStale, MINUTE_MS)
  return () => {
    clearInterval(clock)
    stopListening()
    stopWaiting()
    document.removeEventListener('visibilitychange', refetchIfStale)
  }
}
