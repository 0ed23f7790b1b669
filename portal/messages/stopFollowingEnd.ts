/** Bubbles up from whatever the reader unfolds: the screen around then stops following the conversation's end. */
export const STOP_FOLLOWING_END = 'brivok-reader-interaction'

export function stopFollowingEnd(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(STOP_FOLLOWING_END, { bubbles: true }))
}

/** Bubbles up from the latest answer's card if that is read from its top, and may be higher than the window. */
export const LONG_CARD = 'brivok-long-card'

export function announceLongCard(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(LONG_CARD, { bubbles: true }))
}
