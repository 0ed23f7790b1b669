import './sideScroll.css'

/** If fewer pixels are hidden, they are only the padding of a table's last cells. */
const MIN_HIDDEN = 8

/**
 * A `ref` for an element that scrolls sideways: shades its left and right edges while there is more content behind
 * them. It also sets `data-more-below`, for elements that shade their lower edge too.
 */
export function shadeScrollEdges(box: HTMLElement | null) {
  if (!box) return
  const update = () => {
    const before = box.scrollLeft > MIN_HIDDEN
    const after = box.scrollWidth - box.clientWidth - box.scrollLeft > MIN_HIDDEN
    const sides = [before && 'left', after && 'right'].filter(Boolean).join(' ')
    if (box.dataset.sideScroll !== sides) box.dataset.sideScroll = sides
    box.toggleAttribute('data-more-below', box.scrollHeight - box.clientHeight - box.scrollTop > 1)
  }
  // Set the attribute before the first rendering. If it came only after measuring, the browser would compute the styles
  // of the whole content twice.
  box.dataset.sideScroll = ''
  const observer = new ResizeObserver(update)
  for (const watched of [box, ...box.children]) observer.observe(watched)
  box.addEventListener('scroll', update, { passive: true })
  return () => {
    observer.disconnect()
    box.removeEventListener('scroll', update)
    delete box.dataset.sideScroll
    delete box.dataset.moreBelow
  }
}
