import { createContext } from 'react'
import type { ResendOrigin } from '#conversations/messageTypes.ts'

/**
 * Provided by a screen's docked assistant. A message that is sent again from its transcript then still refers to that
 * screen.
 */
export const SenderContext = createContext((): ResendOrigin => ({}))
