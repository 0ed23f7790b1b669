/** The width of the faded edge of a scrolling strip (`sideScroll.css`). */
const FADING_EDGE = 48

/**
 * Keeps the selected child of a sideways scrolling strip visible, even if the strip or the child changes its width.
 * Returns a function that ends this. The strip must be positioned.
 */
export function keepSelectedVisible(strip: HTMLElement | null, selected: HTMLElement | null | undefined) {
  if (!strip || !selected) return
  const reveal = () => {
    const left = selected.offsetLeft - FADING_EDGE
    const right = selected.offsetLeft + selected.offsetWidth + FADING_EDGE
    if (left < strip.scrollLeft) strip.scrollLeft = left
    else if (right > strip.scrollLeft + strip.clientWidth) strip.scrollLeft = right - strip.clientWidth
  }
  // The observer also calls `reveal` once at the start, when the browser has laid out the page.
  const observer = new ResizeObserver(reveal)
  observer.observe(strip)
  observer.observe(selected)
  return () => observer.disconnect()
}
