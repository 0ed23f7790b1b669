/**
 * What an `IntersectionObserver` needs to report an element so many pixels before it scrolls into sight. The root is
 * the outermost box that scrolls: seen from the window, the clipped sheet round that box would cut the margin off.
 */
export function nearTheEye(element: Element, pixels: number): IntersectionObserverInit {
  let root: Element | undefined
  for (let box = element.parentElement; box && box !== document.body; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box).overflowY) && box.scrollHeight > box.clientHeight) root = box
  }
  return { root, scrollMargin: `${pixels}px 0px` }
}
