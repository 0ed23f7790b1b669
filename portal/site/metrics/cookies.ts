import { isOwnHost, parseUrl, siteDomain } from './siteHosts.ts'

const CONSENT_COOKIE = 'gallimantra_measure'
const ENTRY_COOKIE = 'gallimantra_entry'
const DAY_SECONDS = 86_400
const MAX_TAG_LENGTH = 40

export type Consent = 'all' | 'essential'

function readCookie(name: string): string | undefined {
  const cookie = document.cookie.split(/;\s*/).find((pair) => pair.startsWith(`${name}=`))
  return cookie?.slice(name.length + 1)
}

/** Writes a cookie. Without `days` it ends with the browser's session. */
function writeCookie(name: string, value: string, days?: number) {
  const attributes = [
    days && `Max-Age=${days * DAY_SECONDS}`,
    isOwnHost(location.hostname) && `Domain=${siteDomain()}`,
    location.protocol === 'https:' && 'Secure',
  ]
  // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store API is missing on pages without a secure connection
  document.cookie = [`${name}=${value}`, 'Path=/', 'SameSite=Lax', ...attributes.filter(Boolean)].join('; ')
}

export function readConsent(): Consent | undefined {
  const choice = readCookie(CONSENT_COOKIE)
  return choice === 'all' || choice === 'essential' ? choice : undefined
}

export const saveConsent = (choice: Consent) => writeCookie(CONSENT_COOKIE, choice, 365)

export const readCampaignTag = (name: 'source' | 'medium') =>
  new URLSearchParams(location.search).get(`utm_${name}`) ?? ''

function createEntryCookieValue(): string {
  const withoutSeparator = (text: string) => text.replaceAll('|', '')
  // Cut by whole characters. Half of an emoji could not be encoded.
  const tag = (name: 'source' | 'medium') =>
    [...withoutSeparator(readCampaignTag(name))].slice(0, MAX_TAG_LENGTH).join('')
  const referrer = parseUrl(document.referrer)?.hostname ?? ''
  const fields = [
    location.hostname,
    withoutSeparator(location.pathname),
    tag('source'),
    tag('medium'),
    isOwnHost(referrer) ? '' : referrer,
  ]
  return encodeURIComponent(fields.join('|'))
}

/**
 * Remembers the first page of the visit. If the visitor has not agreed to the measurement, the cookie lasts only until
 * the browser is closed.
 */
export function rememberEntry(mayTrack: boolean) {
  writeCookie(ENTRY_COOKIE, readCookie(ENTRY_COOKIE) || createEntryCookieValue(), mayTrack ? 30 : undefined)
}
