import { createContext, use } from 'react'
import { InlineAction } from '#kit/actions/InlineAction.tsx'

/** Leads to where the platform's own authorisation is entered. Only a global administrator has such a place. */
export const PlatformContext = createContext<(() => void) | undefined>(undefined)

/** Ends each sentence that asks for that authorisation. */
export function PlatformWay() {
  const lead = use(PlatformContext)
  return lead && <InlineAction onClick={lead}>Cargar la autorización</InlineAction>
}
