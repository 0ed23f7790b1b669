import './sideScroll.css'

/** If fewer pixels are hidden, ignore them: they contain only the padding of a table's last cells. */
const MIN_HIDDEN = 8

/**
 * For the `ref` of an element that scrolls sideways. Shades the left or right edge while there is more content behind
 * it. Also sets `data-more-below` while there is more content below.
 */
export function shadeScrollEdges(element: HTMLElement | null) {
  if (!element) return
  const update = () => {
    const before = element.scrollLeft > MIN_HIDDEN
    const after = element.scrollWidth - element.clientWidth - element.scrollLeft > MIN_HIDDEN
    const sides = [before && 'left', after && 'right'].filter(Boolean).join(' ')
    if (element.dataset.sideScroll !== sides) element.dataset.sideScroll = sides
    element.toggleAttribute('data-more-below', element.scrollHeight - element.clientHeight - element.scrollTop > 1)
  }
  // Set the attribute before the first rendering. If it came only after measuring, the browser would compute the styles
  // of the whole content twice.
  element.dataset.sideScroll = ''
  const observer = new ResizeObserver(update)
  for (const watched of [element, ...element.children]) observer.observe(watched)
  element.addEventListener('scroll', update, { passive: true })
  return () => {
    observer.disconnect()
    element.removeEventListener('scroll', update)
    delete element.dataset.sideScroll
    delete element.dataset.moreBelow
  }
}
