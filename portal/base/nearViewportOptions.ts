type Scrollers = { innermost?: Element; outermost?: Element }

/**
 * The scroll containers around each parent element. Long lists have many items, and finding the containers again for
 * each item would be slow.
 */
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
 * Returns options for an `IntersectionObserver` that reports an element `pixels` before it scrolls into view. The root
 * must be the outermost scroll container. With the window as the root, that container would cut off the margin.
 */
export function nearViewportOptions(element: Element, pixels: number): IntersectionObserverInit {
  const { innermost, outermost } = findScrollers(element)
  // Only `scrollMargin` also extends scroll containers inside the root. If there are none, use `rootMargin`, because
  // Firefox does not apply `scrollMargin` to the root. Do not set both: Chrome would add them up.
  const option = innermost === outermost ? 'rootMargin' : 'scrollMargin'
  return { root: outermost, [option]: `${pixels}px 0px` }
}
