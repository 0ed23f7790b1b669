import { createContext } from 'react'
import type { Sender } from '#conversations/messageTypes.ts'

/** Set by a screen's docked assistant: what is asked again from its transcript still says which screen is meant. */
export const SenderContext = createContext((): Sender => ({}))
