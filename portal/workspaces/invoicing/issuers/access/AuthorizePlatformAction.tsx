import { createContext, use } from 'react'
import { InlineAction } from '#kit/actions/InlineAction.tsx'

/** Leads to where the platform's own authorisation is entered. Only a global administrator has such a place. */
export const ShowPlatformContext = createContext<(() => void) | undefined>(undefined)

/** Ends each sentence that asks for that authorisation. */
export function AuthorizePlatformAction() {
  const showPlatform = use(ShowPlatformContext)
  return showPlatform && <InlineAction onClick={showPlatform}>Cargar la autorización</InlineAction>
}
