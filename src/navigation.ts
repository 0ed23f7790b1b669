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

/** Pages that give another program or a phone access to the account. They open only in the browser, after a dialog. */
const GRANTS_ACCESS = /^\/(desktop|whatsapp)-login\/?$/

export type Destination = { place: 'program' | 'browser'; url: string } | { place: 'nowhere' }

/** Opens an address in the system browser if it is safe. The server's own pages need no https in the demonstration. */
function browserDestination(url: string, { serverUrl }: Origins): Destination {
  return canOpenExternal(url) || url.startsWith(`${serverUrl}/`) ? { place: 'browser', url } : { place: 'nowhere' }
}

/** Decides where to open an address for which a page wants a new window. */
export function newWindowDestination(target: string, origins: Origins): Destination {
  if (!canNavigate(target, origins)) return browserDestination(target, origins)
  const url = new URL(target)
  // The web site's own pages, such as the terms, are not among the program's files: they would be blank here.
  const isOurs = fileFor(url.pathname) && !GRANTS_ACCESS.test(url.pathname)
  if (isPortalPage(target) && !isOurs) return browserDestination(withOrigin(origins.serverUrl, url), origins)
  return { place: 'program', url: target }
}

/** Decides where to open an address to which a page navigates. Screens on the server's web site open in the portal. */
export function navigationDestination(target: string, origins: Origins): Destination {
  const url = URL.parse(target)
  const isServerPage = url && sameOrigin(target, origins.serverUrl) && !isApiPath(url.pathname)
  return newWindowDestination(isServerPage ? withOrigin(PORTAL_ORIGIN, url) : target, origins)
}
