/** The width of the faded edge of a scrolling strip (`sideScroll.css`). */
const FADING_EDGE = 48

/**
 * Scrolls a strip sideways until the selected child is visible, now and whenever the strip or the child changes its
 * width, as a tab does when its count arrives. The strip must be positioned. Returns the function that stops it.
 */
export function keepSelectedVisible(strip: HTMLElement | null, selected: HTMLElement | null | undefined) {
  if (!strip || !selected) return
  const reveal = () => {
    const left = selected.offsetLeft - FADING_EDGE
    const right = selected.offsetLeft + selected.offsetWidth + FADING_EDGE
    if (left < strip.scrollLeft) strip.scrollLeft = left
    else if (right > strip.scrollLeft + strip.clientWidth) strip.scrollLeft = right - strip.clientWidth
  }
  // The observer also reports once at the start, when the page is laid out anyway.
  const observer = new ResizeObserver(reveal)
  observer.observe(strip)
  observer.observe(selected)
  return () => observer.disconnect()
}
