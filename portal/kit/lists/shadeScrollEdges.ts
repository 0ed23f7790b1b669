import './sideScroll.css'

/** A table that is wider by less hides only the padding of its last cells. */
const MIN_HIDDEN = 8

/**
 * A `ref` for a box that scrolls sideways: its edges are shaded while there is more beyond them.
 * `data-more-below` is for a box that wants to shade its lower edge too.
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
  // Before the box is first styled: marked only once it is measured, all that it holds would be styled twice.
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
