import { createContext, use } from 'react'
import { InlineAction } from '#kit/actions/InlineAction.tsx'

/**
 * A function that scrolls to the card for the platform's own authorization. Undefined for all but global
 * administrators, who are the only ones to see that card.
 */
export const ShowPlatformContext = createContext<(() => void) | undefined>(undefined)

/**
 * A link that scrolls to the card for the platform's own authorization. It is shown after a sentence that says that
 * this authorization is missing.
 */
export function AuthorizePlatformAction() {
  const showPlatform = use(ShowPlatformContext)
  return showPlatform && <InlineAction onClick={showPlatform}>Cargar la autorización</InlineAction>
}
