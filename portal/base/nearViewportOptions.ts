/** Cached by parent element: long lists have many items, and every lookup would force a new layout. */
const cachedScrollers = new WeakMap<Element, Element>()

function findOutermostScroller({ parentElement: parent }: Element): Element | undefined {
  const cached = parent && cachedScrollers.get(parent)
  if (cached?.contains(parent)) return cached
  let outermost: Element | undefined
  for (let ancestor = parent; ancestor && ancestor !== document.body; ancestor = ancestor.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(ancestor).overflowY) && ancestor.scrollHeight > ancestor.clientHeight)
      outermost = ancestor
  }
  if (parent && outermost) cachedScrollers.set(parent, outermost)
  return outermost
}

/**
 * Options for an `IntersectionObserver` that reports an element this many pixels before it scrolls into view. The root
 * is the outermost scroll container: with the window as root, a clipped element around it would cut off the margin.
 */
export const nearViewportOptions = (element: Element, pixels: number): IntersectionObserverInit => ({
  root: findOutermostScroller(element),
  scrollMargin: `${pixels}px 0px`,
})
