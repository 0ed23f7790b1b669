/**
 * Use as a `ref` on a container. If the focused control is removed together with its row or form, focus moves to the
 * nearest ancestor that remains. Otherwise the next Tab would start from the top of the page.
 */
export function focusAncestorOnRemoval(container: HTMLElement | null) {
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
      // Make the element a tab stop. With -1 instead, Tab could leave a dialog, because the dialog's focus trap knows
      // only the tab stops.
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
