import { asRecord, asText } from '#base/values.ts'
import { NO_BROWSER } from './policy.ts'
import { type FetchRemote, jsonPost } from './session-fetch.ts'

/** An outside service that the user authorises in the system browser. */
export type Connector = {
  startPath: string
  callbackPath: string
  /** The origin and path of the service's authorisation page. */
  page: string
  statePrefix: string
  /** Checks the parameters that only this service has. */
  accepts(query: URLSearchParams): boolean
  failures: { start: string; unreadable: string; refused: string }
}

export type ConnectorTools = { serverUrl: string; fetchRemote: FetchRemote; openBrowser(url: string): Promise<void> }

/** Returns whether the text is 32 bytes in Base64url. */
export const isToken = (value: string | null) => /^[\w-]{43}$/.test(value ?? '')

function isExpected(url: URL, connector: Connector, serverUrl: string): boolean {
  const query = url.searchParams
  const state = query.get('state') ?? ''
  return (
    url.protocol === 'https:' &&
    url.origin + url.pathname === connector.page &&
    !url.username &&
    !url.password &&
    query.get('redirect_uri') === serverUrl + connector.callbackPath &&
    state.startsWith(connector.statePrefix) &&
    isToken(state.slice(connector.statePrefix.length)) &&
    connector.accepts(query)
  )
}

const failWith = (message: string) => () => Promise.reject(new Error(message))

/** Opens a service's authorisation page. The server builds its address, which must lead to the service and back. */
export async function connect(connector: Connector, { serverUrl, fetchRemote, openBrowser }: ConnectorTools) {
  const { startPath, failures } = connector
  const answer = await fetchRemote(serverUrl + startPath, jsonPost(serverUrl, {})).catch(failWith(failures.start))
  const started: unknown = await answer.json().catch(() => undefined)
  if (!answer.ok) throw new Error(failures.start)
  const url = URL.parse(asText(asRecord(started).url))
  if (!url) throw new Error(failures.unreadable)
  if (!isExpected(url, connector, serverUrl)) throw new Error(failures.refused)
  await openBrowser(url.href).catch(failWith(NO_BROWSER))
}
