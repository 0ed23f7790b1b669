/** Some screen readers ignore what is added to a region that has only just appeared. */
const DELAY_MS = 150

/**
 * Use as a `ref` on the text inside an element with `role="status"` if both appear at the same time. Screen readers
 * announce only what is added to such an element later, so the text stays hidden from them for a moment.
 */
export function announce(text: Element | null) {
  if (!text) return
  // Otherwise Orca repeats the text for each element inside.
  text.ariaAtomic = 'true'
  text.ariaHidden = 'true'
  const reveal = () => {
    text.ariaHidden = null
  }
  const timer = setTimeout(reveal, DELAY_MS)
  return () => {
    clearTimeout(timer)
    reveal()
  }
}
