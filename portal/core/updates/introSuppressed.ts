import { createContext, use } from 'react'

export const IntroSuppressed = createContext(false)

/** While it is true the frame keeps its welcome tour and its announcements back. */
export const useIntroSuppressed = () => use(IntroSuppressed)
