// Opens another service's page, on which the user grants access. The result is not returned here: the service redirects
// the user to a page of the portal, or the screen polls the server.
import { getLanguage } from '#locale/language.ts'
import { authorizationTexts } from '#locale/texts/authorization.ts'
import { textsIn } from '#locale/translate.ts'
import type { AuthorizationPage } from './api/commonRecords.ts'
import { desktopBridge } from './desktopBridge.ts'
import { expectMessageInUrl } from './messageFromUrl.ts'
import { safeApiPath, safeWebUrl } from './safeUrls.ts'

/**
 * How long the action stays busy while the browser opens the service's page. The portal may stay open, for example in
 * the desktop program. So the query that shows the connected account needs `refetchOnWindowFocus`.
 */
const LEAVING_MS = 4000

/**
 * Returns the URL if it is on our own `/api/` or uses `https:`. With `origin`, an `https:` URL must have that origin.
 */
export function safeAuthorizationUrl(value: unknown, origin?: string): string | undefined {
  const own = safeApiPath(value)
  if (own) return own
  const url = URL.parse(safeWebUrl(value, { secureOnly: true }) ?? '')
  return url && !url.username && !url.password && (!origin || url.origin === origin) ? url.href : undefined
}

type AuthorizationOptions = {
  /** Fetches the URL of the service's page. */
  start: () => Promise<AuthorizationPage>
  origin?: string
  /** The screen's own error text for an unsafe URL. */
  unsafeUrlMessage?: string
  /**
   * For services that the desktop program opens in the system browser. `outdated` is the error text if the program is
   * too old for that.
   */
  desktop?: { operation: 'connectFigma' | 'connectInvoiceMail' | 'connectMarketplace'; outdated: string }
}

/**
 * Opens the service's page. Call it in `action.run`, which then stays busy until the page is left. Resolves to
 * `systemBrowser` if the system browser was opened: this page stays, and the screen must poll the server for the
 * result.
 */
export async function openAuthorizationPage({
  start,
  origin,
  unsafeUrlMessage,
  desktop,
}: AuthorizationOptions): Promise<'systemBrowser' | 'thisPage'> {
  const bridge = desktopBridge()
  if (bridge && desktop) {
    const open = bridge[desktop.operation]
    if (!open) throw new Error(desktop.outdated)
    await open()
    return 'systemBrowser'
  }
  const url = safeAuthorizationUrl((await start()).url, origin)
  if (!url) throw new Error(unsafeUrlMessage ?? textsIn(getLanguage(), authorizationTexts)('authorization.refused'))
  expectMessageInUrl()
  location.assign(url)
  await new Promise((resolve) => setTimeout(resolve, LEAVING_MS))
  return 'thisPage'
}
