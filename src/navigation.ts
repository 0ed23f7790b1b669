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

/** Opens only safe addresses in the system browser. The server's own pages may lack https, as in the demonstration. */
function chooseBrowserDestination(url: string, { serverUrl }: Origins): Destination {
  return canOpenExternal(url) || url.startsWith(`${serverUrl}/`) ? { openIn: 'browser', url } : { openIn: 'nowhere' }
}

/** Decides where to open an address for which a page wants a new window. */
export function chooseNewWindowDestination(target: string, origins: Origins): Destination {
  if (!canNavigate(target, origins)) return chooseBrowserDestination(target, origins)
  const url = new URL(target)
  // The program's files lack the pages of the web site, such as the terms. Those open in the browser.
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
