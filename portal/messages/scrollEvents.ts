/**
 * The event that bubbles up when the user unfolds something in an answer. The surrounding screen then no longer scrolls
 * to the conversation's end automatically.
 */
export const STOP_AUTO_SCROLL = 'brivok-reader-interaction'

export function stopAutoScroll(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(STOP_AUTO_SCROLL, { bubbles: true }))
}

/**
 * The event that bubbles up from a card that may be higher than the window. If auto-scroll is on, the surrounding
 * screen then scrolls up to the question, so that the user can read the card from its top.
 */
export const SCROLL_TO_QUESTION = 'brivok-long-card'

export function requestScrollToQuestion(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(SCROLL_TO_QUESTION, { bubbles: true }))
}
