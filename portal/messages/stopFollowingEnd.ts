/**
 * The event that bubbles up when the user unfolds something in an answer. The surrounding screen then stops following
 * the conversation's end.
 */
export const STOP_FOLLOWING_END = 'brivok-reader-interaction'

export function stopFollowingEnd(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(STOP_FOLLOWING_END, { bubbles: true }))
}

/**
 * The event that bubbles up from a card in the latest answer which may be higher than the window, but should be read
 * from its top.
 */
export const LONG_CARD = 'brivok-long-card'

export function requestScrollToQuestion(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(LONG_CARD, { bubbles: true }))
}
