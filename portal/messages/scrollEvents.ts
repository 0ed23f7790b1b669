/**
 * The event that bubbles up when the user unfolds something in an answer. The surrounding screen then no longer scrolls
 * to the conversation's end automatically.
 */
export const STOP_AUTO_SCROLL = 'brivok-reader-interaction'

export function stopAutoScroll(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(STOP_AUTO_SCROLL, { bubbles: true }))
}
