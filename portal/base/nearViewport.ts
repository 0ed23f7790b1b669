/** Cached by parent element: long lists have many items, and every lookup would force a new layout. */
const cachedScrollers = new WeakMap<Element, Element>()

function outermostScroller({ parentElement: parent }: Element): Element | undefined {
  const cached = parent && cachedScrollers.get(parent)
  if (cached?.contains(parent)) return cached
  let root: Element | undefined
  for (let box = parent; box && box !== document.body; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY) && box.scrollHeight > box.clientHeight) root = box
  }
  if (parent && root) cachedScrollers.set(parent, root)
  return root
}

/**
 * Options for an `IntersectionObserver` that reports an element this many pixels before it scrolls into view. The root
 * is the outermost scroll container: with the window as root, a clipped element around it would cut off the margin.
 */
export const nearViewport = (element: Element, pixels: number): IntersectionObserverInit => ({
  root: outermostScroller(element),
  scrollMargin: `${pixels}px 0px`,
})
