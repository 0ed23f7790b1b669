/**
 * The event that bubbles up when the user unfolds something in an answer. The surrounding screen then stops following
 * the conversation's end.
 */
export const STOP_FOLLOWING_END = 'brivok-reader-interaction'

export function stopFollowingEnd(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(STOP_FOLLOWING_END, { bubbles: true }))
}

/**
 * The event that bubbles up from a card that may be higher than the window. If the surrounding screen is following the
 * conversation's end, it then scrolls up to the question, so that the user can read the card from its top.
 */
export const LONG_CARD = 'brivok-long-card'

export function requestScrollToQuestion(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(LONG_CARD, { bubbles: true }))
}
