type Scrollers = { innermost?: Element; outermost?: Element }

/** Cached by parent element: long lists have many items, and every lookup would force a new layout. */
const cachedScrollers = new WeakMap<Element, Scrollers>()

function findScrollers({ parentElement: parent }: Element): Scrollers {
  const cached = parent && cachedScrollers.get(parent)
  if (cached?.outermost?.contains(parent)) return cached
  const scrollers: Scrollers = {}
  for (let ancestor = parent; ancestor && ancestor !== document.body; ancestor = ancestor.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(ancestor).overflowY) && ancestor.scrollHeight > ancestor.clientHeight) {
      scrollers.innermost ??= ancestor
      scrollers.outermost = ancestor
    }
  }
  if (parent) cachedScrollers.set(parent, scrollers)
  return scrollers
}

/**
 * Options for an `IntersectionObserver` that reports an element this many pixels before it scrolls into view. The root
 * is the outermost scroll container: with the window as root, a clipped element around it would cut off the margin.
 */
export function nearViewportOptions(element: Element, pixels: number): IntersectionObserverInit {
  const { innermost, outermost } = findScrollers(element)
  // Only `scrollMargin` also extends scroll containers inside the root. Firefox does not apply it to the root itself, and
  // Chrome would add up both margins there.
  const option = innermost === outermost ? 'rootMargin' : 'scrollMargin'
  return { root: outermost, [option]: `${pixels}px 0px` }
}
