/**
 * Use as a `ref` on a container: when the focused control is removed together with its row or form, focus moves to the
 * nearest ancestor that remains. Otherwise focus would fall back to the page or the dialog, and Tab would start again
 * from the top.
 */
export function keepFocusNear(container: HTMLElement | null) {
  if (!container) return
  let focusedPath: HTMLElement[] = []
  const rememberPath = (event: Event) => {
    focusedPath = event
      .composedPath()
      .filter((element): element is HTMLElement => element instanceof HTMLElement && container.contains(element))
  }

  const removals = new MutationObserver(() => {
    const [control, ...ancestors] = focusedPath
    if (!control || control.isConnected) return
    focusedPath = []
    const isLost = document.activeElement?.contains(container)
    const nearest = isLost && ancestors.find((element) => element.checkVisibility())
    if (!nearest) return
    if (!nearest.hasAttribute('tabindex')) {
      // Not -1: the focus trap of a dialog wraps around at the last tabbable element, which may be this one.
      nearest.tabIndex = 0
      nearest.addEventListener('blur', () => nearest.removeAttribute('tabindex'), { once: true })
    }
    nearest.focus({ preventScroll: true })
  })

  container.addEventListener('focusin', rememberPath)
  removals.observe(container, { childList: true, subtree: true })
  return () => {
    container.removeEventListener('focusin', rememberPath)
    removals.disconnect()
  }
}
