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
import { findPortalFile } from './protocol.ts'

/** Pages that give another program or a phone access to the account. They open only in the browser, after a dialog. */
const GRANTS_ACCESS = /^\/(desktop|whatsapp)-login\/?$/

export type Destination = { openIn: 'program' | 'browser'; url: string } | { openIn: 'nowhere' }

/** Opens an address in the system browser if it is safe. The server's own pages need no https in the demonstration. */
function chooseBrowserDestination(url: string, { serverUrl }: Origins): Destination {
  return canOpenExternal(url) || url.startsWith(`${serverUrl}/`) ? { openIn: 'browser', url } : { openIn: 'nowhere' }
}

/** Decides where to open an address for which a page wants a new window. */
export function chooseNewWindowDestination(target: string, origins: Origins): Destination {
  if (!canNavigate(target, origins)) return chooseBrowserDestination(target, origins)
  const url = new URL(target)
  // The web site's own pages, such as the terms, are not among the program's files: they would be blank here.
  const isOurs = findPortalFile(url.pathname) && !GRANTS_ACCESS.test(url.pathname)
  if (isPortalPage(target) && !isOurs) return chooseBrowserDestination(withOrigin(origins.serverUrl, url), origins)
  return { openIn: 'program', url: target }
}

/** Decides where to open an address to which a page navigates. Screens on the server's web site open in the portal. */
export function chooseNavigationDestination(target: string, origins: Origins): Destination {
  const url = URL.parse(target)
  const isServerPage = url && sameOrigin(target, origins.serverUrl) && !isApiPath(url.pathname)
  return chooseNewWindowDestination(isServerPage ? withOrigin(PORTAL_ORIGIN, url) : target, origins)
}
