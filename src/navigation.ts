import {
  canNavigate,
  canOpenExternal,
  isApiPath,
  isPortalPage,
  type Origins,
  PORTAL_ORIGIN,
  sameOrigin,
  withOrigin,
} from './policy.ts'
import { fileFor } from './protocol.ts'

/** There another program or a telephone is let into the account: only in the browser, and only after a question. */
const GRANTS_ACCESS = /^\/(desktop|whatsapp)-login\/?$/

export type Destination = { place: 'program' | 'browser'; url: string } | { place: 'nowhere' }

/** The server's own pages open also when it is the demonstration server, which has no https. */
function browserDestination(url: string, { serverUrl }: Origins): Destination {
  return canOpenExternal(url) || url.startsWith(`${serverUrl}/`) ? { place: 'browser', url } : { place: 'nowhere' }
}

/** Where an address opens that a page wants in a new window. */
export function newWindowDestination(target: string, origins: Origins): Destination {
  if (!canNavigate(target, origins)) return browserDestination(target, origins)
  const url = new URL(target)
  // The web site's own pages (terms, help) are not among the program's files: here they would be blank.
  const isOurs = fileFor(url.pathname) && !GRANTS_ACCESS.test(url.pathname)
  if (isPortalPage(target) && !isOurs) return browserDestination(withOrigin(origins.serverUrl, url), origins)
  return { place: 'program', url: target }
}

/** Where an address opens that a page navigates to. The server's screens open as the portal's own. */
export function navigationDestination(target: string, origins: Origins): Destination {
  const url = URL.parse(target)
  const isServerPage = url && sameOrigin(target, origins.serverUrl) && !isApiPath(url.pathname)
  return newWindowDestination(isServerPage ? withOrigin(PORTAL_ORIGIN, url) : target, origins)
}
