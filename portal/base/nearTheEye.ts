/** By the parent of the parts that asked: a long list has many, and each look would have the page laid out anew. */
const found = new WeakMap<Element, Element>()

function outermostScroller({ parentElement: parent }: Element): Element | undefined {
  const known = parent && found.get(parent)
  if (known?.contains(parent)) return known
  let root: Element | undefined
  for (let box = parent; box && box !== document.body; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY) && box.scrollHeight > box.clientHeight) root = box
  }
  if (parent && root) found.set(parent, root)
  return root
}

/**
 * What an `IntersectionObserver` needs to report an element so many pixels before it scrolls into sight. The root is
 * the outermost box that scrolls: seen from the window, the clipped sheet round that box would cut the margin off.
 */
export const nearTheEye = (element: Element, pixels: number): IntersectionObserverInit => ({
  root: outermostScroller(element),
  scrollMargin: `${pixels}px 0px`,
})
