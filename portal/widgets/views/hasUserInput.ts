/** A little longer than `navigator.userActivation.isActive` stays true after a click or key press. */
const ACTIVATION_MS = 5100

/**
 * The time of the last click or key press in the portal itself. Starts with the current time, because a click may have
 * loaded this module.
 */
let lastPortalInputAt = performance.now()
function recordPortalInput() {
  lastPortalInputAt = performance.now()
}
for (const type of ['pointerdown', 'pointerup', 'keydown']) addEventListener(type, recordPortalInput, { capture: true })

/** Whether a page can take the focus only after a click in it. True in the desktop program (`src/window.ts`). */
export function isFocusTheftBlocked() {
  const { featurePolicy } = document as { featurePolicy?: { features: () => string[] } }
  return Boolean(featurePolicy?.features().includes('focus-without-user-activation'))
}

/**
 * Returns whether the user has just clicked in the frame, or pressed a key there. The browser only tells that there was
 * a recent input somewhere. If the user has just clicked a link to open the section, and the page then takes the focus
 * by script, it looks the same. So soon after an input in the portal, only the desktop program can tell. There too, the
 * pointer must be over the frame, because Tab may have led into it.
 */
export function hasUserInput(frame: Element | null) {
  if (!frame || !navigator.userActivation?.isActive) return false
  const focused = frame === document.activeElement
  const hovered = frame.matches(':hover')
  const isPortalIdle = performance.now() - lastPortalInputAt > ACTIVATION_MS
  if (isFocusTheftBlocked()) return focused && (hovered || isPortalIdle)
  // In Safari, a click on a button in the frame does not move the focus there.
  return isPortalIdle && (focused || hovered)
}
