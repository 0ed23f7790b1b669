/**
 * Use as a `ref` on a container: when the focused control is removed together with its row or form, focus moves to the
 * nearest ancestor that remains. Otherwise focus would fall back to the page or the dialog, and Tab would start again
 * from the top.
 */
export function keepFocusNear(container: HTMLElement | null) {
  if (!container) return
  let path: HTMLElement[] = []
  const remember = (event: Event) => {
    path = event
      .composedPath()
      .filter((box): box is HTMLElement => box instanceof HTMLElement && container.contains(box))
  }

  const removals = new MutationObserver(() => {
    const [control, ...around] = path
    if (!control || control.isConnected) return
    path = []
    const isLost = document.activeElement?.contains(container)
    const nearest = isLost && around.find((box) => box.checkVisibility())
    if (!nearest) return
    if (!nearest.hasAttribute('tabindex')) {
      // Not -1: the focus trap of a dialog wraps around at the last tabbable element, which may be this one.
      nearest.tabIndex = 0
      nearest.addEventListener('blur', () => nearest.removeAttribute('tabindex'), { once: true })
    }
    nearest.focus({ preventScroll: true })
  })

  container.addEventListener('focusin', remember)
  removals.observe(container, { childList: true, subtree: true })
  return () => {
    container.removeEventListener('focusin', remember)
    removals.disconnect()
  }
}
