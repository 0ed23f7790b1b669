// The way out to another service's page, on which the user grants access. The outcome never comes back through
// these functions: the service sends the user to a page of the portal, or the screen asks the server until it knows.
import { getLanguage } from '#locale/language.ts'
import { authorisationTexts } from '#locale/texts/authorisation.ts'
import { textsIn } from '#locale/translate.ts'
import type { AuthorizationPage } from './api/commonRecords.ts'
import { desktopBridge } from './desktopBridge.ts'
import { safeApiPath, safeWebUrl } from './safeUrls.ts'

/**
 * The page may also stay: the person refused to leave it, or the desktop program opens the address in the system
 * browser. So the query that shows the account has `refetchOnWindowFocus`.
 */
const LEAVING_MS = 4000

/** Our own `/api/`, or an `https:` address: of that origin only, when one is named. */
export function safeAuthorisationUrl(value: unknown, origin?: string): string | undefined {
  const own = safeApiPath(value)
  if (own) return own
  const url = URL.parse(safeWebUrl(value, { secureOnly: true }) ?? '')
  return url && !url.username && !url.password && (!origin || url.origin === origin) ? url.href : undefined
}

type AuthorisationOptions = {
  /** Asks the server for the page. */
  start: () => Promise<AuthorizationPage>
  origin?: string
  /** The screen's own sentence for an address that fails the check. */
  refused?: string
  /** For the services that the desktop program opens in the system browser, and what to say if it is too old. */
  desktop?: { operation: 'connectFigma' | 'connectInvoiceMail' | 'connectMarketplace'; outdated: string }
}

/**
 * For `action.run`, which stays busy while the page leaves. `elsewhere` means that the system browser has taken over
 * and this page goes on living: watch the server for the result.
 */
export async function authorise({
  start,
  origin,
  refused,
  desktop,
}: AuthorisationOptions): Promise<'elsewhere' | 'here'> {
  const bridge = desktopBridge()
  if (bridge && desktop) {
    const open = bridge[desktop.operation]
    if (!open) throw new Error(desktop.outdated)
    await open()
    return 'elsewhere'
  }
  const address = safeAuthorisationUrl((await start()).url, origin)
  if (!address) throw new Error(refused ?? textsIn(getLanguage(), authorisationTexts)('authorisation.refused'))
  location.assign(address)
  await new Promise((resolve) => setTimeout(resolve, LEAVING_MS))
  return 'here'
}
