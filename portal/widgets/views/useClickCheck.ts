// Checks whether the user really clicked in a page of the assistant. The browser only tells that there was a recent
// click somewhere. If the user has just clicked a link to open the section, and the page then takes the focus by
// script, it looks as if the user had clicked in the page.
import { type RefObject, useRef } from 'react'

/** A little longer than `navigator.userActivation.isActive` stays true after a click or key press. */
const ACTIVATION_MS = 5100
/** The minimum time between two actions, so that a single click cannot start many downloads or questions. */
const COOLDOWN_MS = 500

/**
 * The time of the last click or key press in the portal itself. Starts with the current time, because a click may have
 * loaded this module.
 */
let lastPortalInputAt = performance.now()
function recordPortalInput() {
  lastPortalInputAt = performance.now()
}
for (const type of ['pointerdown', 'pointerup', 'keydown']) addEventListener(type, recordPortalInput, { capture: true })

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const seemsClickedRecently = (frame: Element) =>
  Boolean(navigator.userActivation?.isActive) && document.activeElement === frame

/**
 * Returns whether the user clicked in the frame. Waits until the last click in the portal no longer counts as recent
 * for the browser. If the browser still reports a recent click, that click was in a frame.
 */
async function wasClicked(frame: Element, onWait: () => void) {
  const inputAt = lastPortalInputAt
  const remainingMs = inputAt + ACTIVATION_MS - performance.now()
  if (remainingMs > 0 && seemsClickedRecently(frame)) {
    onWait()
    await wait(remainingMs)
  }
  return lastPortalInputAt === inputAt && seemsClickedRecently(frame)
}

/**
 * Whether the browser lets a page take the focus only after a click in it. True in the desktop program
 * (`src/window.ts`).
 */
export function isFocusTheftBlocked() {
  const { featurePolicy } = document as { featurePolicy?: { features: () => string[] } }
  return Boolean(featurePolicy?.features().includes('focus-without-user-activation'))
}

/**
 * Checks whether the user clicked in the page, and passes the result to `action`. While a check is running, other
 * actions are ignored.
 */
export type RunAfterClickCheck = (action: (byUser: boolean) => unknown, needsClick?: boolean) => unknown

/** `onWait` is called if the check takes several seconds. */
export function useClickCheck(frame: RefObject<Element | null>, onWait: () => void): RunAfterClickCheck {
  const busy = useRef(false)
  return async (action, needsClick = true) => {
    if (busy.current || !frame.current) return
    busy.current = true
    const byUser = needsClick && (await wasClicked(frame.current, onWait))
    setTimeout(() => {
      busy.current = false
    }, COOLDOWN_MS)
    if (frame.current) action(byUser)
  }
}
