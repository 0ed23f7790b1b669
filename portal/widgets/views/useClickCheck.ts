// Checks whether the user really clicked in a page. The browser only says that there was a click somewhere, and a page
// can take the focus by script: right after the click that opened its section, it would seem to be clicked.
import { type RefObject, useRef } from 'react'

/** A little longer than the browser remembers a click or key press. */
const ACTIVATION_MS = 5100
/** A single click must not cause a hundred questions or files. */
const COOLDOWN_MS = 500

/** Starts with the current time, because the click that loaded this module came before its listeners. */
let lastPortalInputAt = performance.now()
function recordPortalInput() {
  lastPortalInputAt = performance.now()
}
for (const type of ['pointerdown', 'pointerup', 'keydown']) addEventListener(type, recordPortalInput, { capture: true })

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const seemsClicked = (frame: Element) => Boolean(navigator.userActivation?.isActive) && document.activeElement === frame

/**
 * Waits until the browser has forgotten the last click in the portal. If it still remembers one, that was in a frame.
 */
async function wasClicked(frame: Element, onWait: () => void) {
  const inputAt = lastPortalInputAt
  const remainingMs = inputAt + ACTIVATION_MS - performance.now()
  if (remainingMs > 0 && seemsClicked(frame)) {
    onWait()
    await wait(remainingMs)
  }
  return lastPortalInputAt === inputAt && seemsClicked(frame)
}

/** Whether a page can get the focus only by a click in it. The desktop program makes sure of that (`src/window.ts`). */
export function isFocusTheftBlocked() {
  const { featurePolicy } = document as { featurePolicy?: { features: () => string[] } }
  return Boolean(featurePolicy?.features().includes('focus-without-user-activation'))
}

/**
 * Runs an action that affects more than the page, and tells it whether the user clicked. Ignores other actions
 * meanwhile.
 */
export type RunAfterClickCheck = (action: (byUser: boolean) => unknown, needsClick?: boolean) => unknown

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
