/** A little longer than `navigator.userActivation.isActive` stays true after a click or key press. */
const ACTIVATION_MS = 5100

/**
 * The time of the last click or key press in the portal itself. Starts with the current time, because a click may have
 * loaded this module.
 */
let lastPortalInputAt = performance.now()
function recordPortalInput(event: Event) {
  // Tab may have led into the page.
  if (!(event instanceof KeyboardEvent && event.key === 'Tab')) lastPortalInputAt = performance.now()
}
for (const type of ['pointerdown', 'pointerup', 'keydown']) addEventListener(type, recordPortalInput, { capture: true })

/**
 * Returns whether the user has just clicked in the frame, or pressed a key there. The browser only tells that there was
 * a recent input somewhere. If the user has just clicked a link to open the section, and the page then takes the focus
 * by script, it looks the same. So soon after an input in the portal, the pointer must be over the frame.
 */
export const hasUserInput = (frame: Element | null) =>
  Boolean(navigator.userActivation?.isActive) &&
  frame !== null &&
  frame === document.activeElement &&
  (frame.matches(':hover') || performance.now() - lastPortalInputAt > ACTIVATION_MS)
