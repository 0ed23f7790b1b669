/*
 * Sorts a clicked link into a short category for the click report. Messaging hosts and the
 * `mailto:` scheme are checked first, then the table, then whether the host is the site's own.
 */
import { hasDomainLabel, isOwnHost, parseUrl } from './siteHosts.ts'

const CATEGORIES: Array<[category: string, path: RegExp, fragment?: string]> = [
  ['access', /solicitar|acceso|request-access/],
  ['signup', /signup|register|registro/],
  ['login', /login|ingresar/],
  ['pricing', /precios|pricing|planes/],
  ['demo', /demo/, '#demo'],
  ['contact', /contact/, '#contacto'],
  ['download', /\.(exe|msi|dmg|zip)$|descargar|download/],
]

/** Returns the category of a clicked link. Only this category is reported, and never the URL. */
export function actionFor(link: string, base: string): string {
  const url = parseUrl(link, base)
  if (!url) return 'other'
  if (hasDomainLabel(url.hostname, 'whatsapp') || url.hostname === 'wa.me') return 'whatsapp'
  if (url.protocol === 'mailto:') return 'contact'
  // The first match wins. An entry without a fragment compares `undefined` with a string, which
  // never matches.
  const known = CATEGORIES.find(([, path, fragment]) => path.test(url.pathname.toLowerCase()) || url.hash === fragment)
  return known?.[0] ?? (isOwnHost(url.hostname) ? 'product' : 'other')
}
