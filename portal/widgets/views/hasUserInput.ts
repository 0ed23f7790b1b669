/** How long a click or key press counts as recent. A little longer than for `navigator.userActivation.isActive`. */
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

/**
 * Whether the browser stops a page that nobody has clicked from taking the focus by script. True in the desktop program
 * (`src/window.ts`) and in Chrome and Edge since version 158.
 */
function isFocusTheftBlocked() {
  const { featurePolicy } = document as { featurePolicy?: { features: () => string[] } }
  return Boolean(featurePolicy?.features().includes('focus-without-user-activation'))
}

/**
 * Returns whether the user has just clicked in the frame, or pressed a key there. The browser reports only that there
 * was recent input somewhere. If a page takes the focus by script right after a click in the portal, that looks like a
 * click in the page. So this returns false for a few seconds after each input in the portal.
 *
 * In the desktop program, a page cannot take the focus by script. So a click in the page counts at once. During those
 * few seconds, the pointer must be over the page, because Tab can also move the focus there.
 */
export function hasUserInput(frame: Element | null) {
  if (!frame || !navigator.userActivation?.isActive) return false
  const focused = frame === document.activeElement
  const hovered = frame.matches(':hover')
  const isPortalIdle = performance.now() - lastPortalInputAt > ACTIVATION_MS
  if (isFocusTheftBlocked()) return focused && (hovered || isPortalIdle)
  // In Safari, a click on a button in the frame does not move the focus there. So it is enough that the pointer is over
  // the frame.
  return isPortalIdle && (focused || hovered)
}
