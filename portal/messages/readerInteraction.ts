/** Bubbles up from whatever the reader unfolds: the screen around then stops following the conversation's end. */
export const READER_INTERACTION = 'brivok-reader-interaction'

export function announceReader(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(READER_INTERACTION, { bubbles: true }))
}
