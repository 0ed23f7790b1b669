import { createContext } from 'react'
import type { ResendOrigin } from '#conversations/messageTypes.ts'

/** Returns the screen that a message refers to when the user sends it again. Set by the assistant beside a screen. */
export const ResendOriginContext = createContext((): ResendOrigin => ({}))
