import type { WebRequest } from 'electron'
import { PORTAL_ORIGIN } from './policy.ts'
import type { FetchRemote } from './session-fetch.ts'

/** The header with the id that Electron has given a page's request. It is removed before the request is sent. */
const REQUEST_ID = 'x-electron-request'
const SERVER_REQUESTS = { urls: [`${PORTAL_ORIGIN}/api/*`] }

type Events = Pick<WebRequest, 'onBeforeSendHeaders' | 'onErrorOccurred'>

/**
 * Returns a `fetchRemote` that aborts a GET if its page no longer waits for the response, for example after a reload.
 * Chromium opens only six connections to a server, so six such requests would block all others. Electron does not abort
 * the signal of a request for a custom scheme, but reports the request's end to `webRequest`.
 */
export function abortAbandonedReads(events: Events, fetchRemote: FetchRemote): FetchRemote {
  const waiting = new Map<string, AbortController>()
  events.onBeforeSendHeaders(SERVER_REQUESTS, ({ id, requestHeaders }, proceed) =>
    proceed({ requestHeaders: { ...requestHeaders, [REQUEST_ID]: String(id) } }),
  )
  events.onErrorOccurred(SERVER_REQUESTS, ({ id }) => waiting.get(String(id))?.abort())

  return async (url, request = {}) => {
    const headers = new Headers(request.headers)
    const id = headers.get(REQUEST_ID)
    headers.delete(REQUEST_ID)
    // A write must reach the server even if the user reloads the page at once.
    if (!id || request.method !== 'GET') return fetchRemote(url, { ...request, headers })
    const abandoned = new AbortController()
    waiting.set(id, abandoned)
    return fetchRemote(url, { ...request, headers, signal: abandoned.signal }).finally(() => waiting.delete(id))
  }
}
