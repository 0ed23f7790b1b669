import { asText, isRecord } from '#base/values.ts'
import { type FetchRemote, jsonPostOptions } from '../session-fetch.ts'

const TIMEOUT_S = 8

export const NOT_CONNECTED = 'No pudimos conectar esta computadora.'

export type CallServer = ReturnType<typeof createServerClient>

/** Returns a function that calls the server. Its errors are messages for the user, if possible the server's own. */
export function createServerClient(serverUrl: string, fetchRemote: FetchRemote) {
  return async (endpoint: 'register' | 'poll' | 'result' | 'revoke', body: object) => {
    const limit = new AbortController()
    let seconds = 0
    // Count the seconds instead of using one timeout. After the program was blocked for long, a timeout could end the
    // request before the program has read the response, which has already arrived.
    const timer = setInterval(() => {
      seconds += 1
      if (seconds === TIMEOUT_S) limit.abort()
    }, 1000)
    const request = { ...jsonPostOptions(serverUrl, body), signal: limit.signal }
    const response = await fetchRemote(`${serverUrl}/api/computer/${endpoint}`, request).catch(() => undefined)
    const parsed: unknown = await response?.json().catch(() => undefined)
    clearInterval(timer)
    if (!isRecord(parsed)) throw new Error(NOT_CONNECTED)
    if (!response?.ok) throw new Error(asText(parsed.error) || NOT_CONNECTED)
    return parsed
  }
}
