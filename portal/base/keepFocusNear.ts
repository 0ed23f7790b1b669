/**
 * As a `ref`: when the focused control goes away with its row or form, the nearest box that is left takes the focus.
 * The page or its dialog would take it otherwise, and the keyboard would start again from the top.
 */
export function keepFocusNear(card: HTMLElement | null) {
  if (!card) return
  let path: HTMLElement[] = []
  const remember = (event: Event) => {
    path = event.composedPath().filter((box): box is HTMLElement => box instanceof HTMLElement && card.contains(box))
  }

  const removals = new MutationObserver(() => {
    const [control, ...around] = path
    if (!control || control.isConnected) return
    path = []
    const isLost = document.activeElement?.contains(card)
    const nearest = isLost && around.find((box) => box.checkVisibility())
    if (!nearest) return
    if (!nearest.hasAttribute('tabindex')) {
      // Not -1: the dialog turns Tab round at its last stop, and this box may be it.
      nearest.tabIndex = 0
      nearest.addEventListener('blur', () => nearest.removeAttribute('tabindex'), { once: true })
    }
    nearest.focus({ preventScroll: true })
  })

  card.addEventListener('focusin', remember)
  removals.observe(card, { childList: true, subtree: true })
  return () => {
    card.removeEventListener('focusin', remember)
    removals.disconnect()
  }
}
