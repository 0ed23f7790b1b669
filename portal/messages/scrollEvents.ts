/**
 * The name of the event that is sent when the user unfolds something in an answer. The conversation then no longer
 * scrolls to its end automatically.
 */
export const STOP_AUTO_SCROLL = 'brivok-reader-interaction'

export function stopAutoScroll(from: Element | null) {
  from?.dispatchEvent(new CustomEvent(STOP_AUTO_SCROLL, { bubbles: true }))
}
