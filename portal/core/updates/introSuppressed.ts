import { createContext, use } from 'react'

export const IntroSuppressed = createContext(false)

/** Whether the frame must not show its welcome tour and announcements now. */
export const useIntroSuppressed = () => use(IntroSuppressed)
