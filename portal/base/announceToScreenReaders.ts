/** How long the text stays hidden. With a shorter delay, some screen readers would not announce the text. */
const DELAY_MS = 150

/**
 * Makes screen readers announce a text that appears together with its `role="status"` element. They announce only
 * changes inside an existing element, so the text stays hidden from them for a moment. Use as a `ref`.
 */
export function announceToScreenReaders(text: Element | null) {
  if (!text) return
  // Otherwise the screen reader Orca repeats the text for each element inside.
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
