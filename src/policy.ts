import type { Settings } from './settings.ts'

export const PRODUCT_NAME = 'BRIVOK AI'
export const APP_ID = 'com.gallimantra.brivok.ai'
export const PORTAL_SCHEME = 'brivok'
export const PORTAL_ORIGIN = `${PORTAL_SCHEME}://app`
export const PORTAL_URL = `${PORTAL_ORIGIN}/login`
export const PORTAL_PARTITION = 'persist:brivok'
export const ACCESS_DENIED = 'Acceso no permitido.'
export const NO_BROWSER = 'No pudimos abrir el navegador. Volvé a intentar.'

export const FILE_EXTENSIONS =
  '.docx .pptx .png .jpg .jpeg .webp .pdf .xlsx .csv .tsv .txt .json .md .markdown .xml .log'.split(' ')

const KNOWN_SCHEMES = [`${PORTAL_SCHEME}:`, 'https:', 'http:']
/** Addresses for signing in and connecting accounts, which must be opened on the server's own origin. */
const SERVER_FLOW = /^\/api\/(auth\/oauth|mail|drive)\//

export type Origins = Pick<Settings, 'serverUrl' | 'authOrigins'>

/** Returns the origin of an address. `URL.origin` is not enough: for the portal's scheme, Node returns "null". */
function originKey(address: string): string | undefined {
  const url = URL.parse(address)
  if (url?.protocol === 'blob:') return originKey(url.pathname)
  if (!url || url.username || url.password || !KNOWN_SCHEMES.includes(url.protocol)) return undefined
  return `${url.protocol}//${url.host}`
}

export function sameOrigin(address: string, reference: string): boolean {
  const key = originKey(address)
  return key !== undefined && key === originKey(reference)
}

export const isApiPath = (pathname: string) => pathname.startsWith('/api/')

/** Returns the same path, query and fragment on another origin. */
export const replaceOrigin = (origin: string, url: URL) => origin + url.pathname + url.search + url.hash

/** Returns whether an address may open in the program: the portal, a sign-in service, or a page to connect accounts. */
export function canNavigate(target: string, { serverUrl, authOrigins }: Origins): boolean {
  if ([PORTAL_URL, ...authOrigins].some((allowed) => sameOrigin(target, allowed))) return true
  return sameOrigin(target, serverUrl) && SERVER_FLOW.test(new URL(target).pathname)
}

export function canOpenExternal(address: string): boolean {
  const url = URL.parse(address)
  return url?.protocol === 'https:' && !url.username && !url.password
}

/**
 * Returns whether an address is a page of the portal. `blob:` pages and documents under `/api/` are not, because their
 * content may be somebody else's, such as an attached file.
 */
export function isPortalPage(address: string): boolean {
  const url = URL.parse(address)
  return url?.protocol === `${PORTAL_SCHEME}:` && sameOrigin(address, PORTAL_URL) && !isApiPath(url.pathname)
}

/** The views whose last page was not the portal. */
const foreignViews = new WeakSet<object>()

/**
 * Remembers whether the last page of a view was the portal. The view's address alone proves nothing, because a document
 * can change its own address.
 */
export function recordLoadedPage(view: object, address: string) {
  if (isPortalPage(address)) foreignViews.delete(view)
  else foreignViews.add(view)
}

export const showsPortal = (view: object, address: string) => isPortalPage(address) && !foreignViews.has(view)

type WebFrame = { readonly url: string }
export type BridgeMessage = { sender: { readonly mainFrame: WebFrame }; senderFrame: WebFrame | null }

/**
 * Returns the address of the page that sent the message. Undefined if an embedded frame sent it or the page was closed.
 */
export function getMainFrameUrl(message: BridgeMessage): string | undefined {
  try {
    const frame = message.senderFrame
    return frame && frame === message.sender.mainFrame ? frame.url : undefined
  } catch {
    // Electron throws on any access to a destroyed page.
    return undefined
  }
}

/** Returns whether the portal sent the message. */
export const trustedSender = (message: BridgeMessage) => showsPortal(message.sender, getMainFrameUrl(message) ?? '')
