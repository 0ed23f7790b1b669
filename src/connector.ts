import { asRecord, asText } from '#base/values.ts'
import { NO_BROWSER } from './policy.ts'
import { type FetchRemote, jsonPostOptions } from './session-fetch.ts'

/** An outside service that the user authorizes in the system browser. */
export type Connector = {
  startPath: string
  callbackPath: string
  /** The origin and path of the service's authorization page. */
  authorizationPage: string
  statePrefix: string
  /** Checks the parameters that only this service has. */
  hasValidQuery(query: URLSearchParams): boolean
  failures: { start: string; unreadable: string; unsafeUrl: string }
}

export type ConnectorTools = { serverUrl: string; fetchRemote: FetchRemote; openBrowser(url: string): Promise<void> }

/** Returns whether a text has the form of 32 bytes in Base64url. */
export const is32ByteToken = (value: string | null) => /^[\w-]{43}$/.test(value ?? '')

function isAuthorizationUrl(url: URL, connector: Connector, serverUrl: string): boolean {
  const query = url.searchParams
  const state = query.get('state') ?? ''
  return (
    url.protocol === 'https:' &&
    url.origin + url.pathname === connector.authorizationPage &&
    !url.username &&
    !url.password &&
    query.get('redirect_uri') === serverUrl + connector.callbackPath &&
    state.startsWith(connector.statePrefix) &&
    is32ByteToken(state.slice(connector.statePrefix.length)) &&
    connector.hasValidQuery(query)
  )
}

const rejectWith = (message: string) => () => Promise.reject(new Error(message))

/**
 * Opens the page on which the user authorizes a service. First checks the URL that the server has built: it must lead
 * to the service, and from there back to the server.
 */
export async function openAuthorization(connector: Connector, { serverUrl, fetchRemote, openBrowser }: ConnectorTools) {
  const { startPath, failures } = connector
  const response = await fetchRemote(serverUrl + startPath, jsonPostOptions(serverUrl, {})).catch(
    rejectWith(failures.start),
  )
  const started: unknown = await response.json().catch(() => undefined)
  if (!response.ok) throw new Error(failures.start)
  const url = URL.parse(asText(asRecord(started).url))
  if (!url) throw new Error(failures.unreadable)
  if (!isAuthorizationUrl(url, connector, serverUrl)) throw new Error(failures.unsafeUrl)
  await openBrowser(url.href).catch(rejectWith(NO_BROWSER))
}
