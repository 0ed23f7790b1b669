import { isWidgetPage } from '#core/safeUrls.ts'
import {
  canNavigate,
  canOpenExternal,
  isApiPath,
  isPortalPage,
  type Origins,
  PORTAL_ORIGIN,
  replaceOrigin,
  sameOrigin,
} from './policy.ts'
import { findPortalFile } from './protocol.ts'

/**
 * Pages that open only in the browser, after a dialog. They give another program or a phone access to the account, put a
 * stranger's request into the message field, where the next Enter would send it, or belong to the company that made the
 * link: an invitation, a new password, a customer portal. A stranger's page must not look like a part of the program.
 */
const BROWSER_ONLY = /^\/((desktop|whatsapp)-login|probar|(invite|reset|portal)\/.+)\/?$/

export type Destination = { openIn: 'program' | 'browser'; url: string } | { openIn: 'nowhere' }

/** Allows only safe addresses in the system browser. The server's own pages may lack https, as in the demonstration. */
function chooseBrowserDestination(url: string, { serverUrl }: Origins): Destination {
  return canOpenExternal(url) || url.startsWith(`${serverUrl}/`) ? { openIn: 'browser', url } : { openIn: 'nowhere' }
}

/** Decides where to open an address for which a page wants a new window. */
export function chooseNewWindowDestination(target: string, origins: Origins): Destination {
  if (!canNavigate(target, origins)) return chooseBrowserDestination(target, origins)
  const url = new URL(target)
  // In its own window, such a page could pretend to be our sign-in page.
  if (isWidgetPage(url.pathname)) return { openIn: 'nowhere' }
  // The program has no files for some pages of the web site, such as the terms. Open these pages in the browser.
  const isOurs = findPortalFile(url.pathname) && !BROWSER_ONLY.test(url.pathname)
  if (isPortalPage(target) && !isOurs) return chooseBrowserDestination(replaceOrigin(origins.serverUrl, url), origins)
  return { openIn: 'program', url: target }
}

/** Decides where to open an address to which a page navigates. The program opens the server's screens in the portal. */
export function chooseNavigationDestination(target: string, origins: Origins): Destination {
  const url = URL.parse(target)
  const isServerPage = url && sameOrigin(target, origins.serverUrl) && !isApiPath(url.pathname)
  return chooseNewWindowDestination(isServerPage ? replaceOrigin(PORTAL_ORIGIN, url) : target, origins)
}
