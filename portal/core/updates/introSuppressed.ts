import { createContext, use } from 'react'

export const IntroSuppressed = createContext(false)

/** Whether the welcome tour and the announcements must not be shown now. */
export const useIntroSuppressed = () => use(IntroSuppressed)
