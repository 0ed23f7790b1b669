// A service that the user has visited to sign in or to grant access sends them back with a message in the URL.
import { sessionStore } from '#base/storage.ts'

const VISITED_KEY = 'brivok.visited-service'
const MAX_LENGTH = 200

/** Call this when the user leaves for the page of such a service. */
export const expectMessageInUrl = () => sessionStore.set(VISITED_KEY, '1')

/**
 * Returns the message, shortened. Returns an empty text if this tab has visited no service, because anybody can write a
 * link with a message, such as "Your account is blocked, call us at…".
 */
export const messageFromUrl = (value: string | null) =>
  sessionStore.get(VISITED_KEY) ? [...(value ?? '').trim()].slice(0, MAX_LENGTH).join('') : ''
