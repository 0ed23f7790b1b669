// Whether the user really clicked in a page. The browser only tells that there was a click somewhere, and a page
// can take the focus by script: right after the click that opened its section, it would pass for clicked.
import { type RefObject, useRef } from 'react'

/** A little more than a browser remembers a click or a key. */
const ACTIVATION_MS = 5100
/** One click must not become a hundred questions or files. */
const COOLDOWN_MS = 500

/** The click that brought this module here came before it could listen. */
let lastPortalInputAt = performance.now()
function notePortalInput() {
  lastPortalInputAt = performance.now()
}
for (const type of ['pointerdown', 'pointerup', 'keydown']) addEventListener(type, notePortalInput, { capture: true })

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
const seemsClicked = (frame: Element) => Boolean(navigator.userActivation?.isActive) && document.activeElement === frame

/** Waits until the portal's own last click is forgotten: one that is still remembered then was made in a frame. */
async function wasClicked(frame: Element, onWait: () => void) {
  const usedAt = lastPortalInputAt
  const left = usedAt + ACTIVATION_MS - performance.now()
  if (left > 0 && seemsClicked(frame)) {
    onWait()
    await pause(left)
  }
  return lastPortalInputAt === usedAt && seemsClicked(frame)
}

/** Whether a page gets the keyboard only by a press in it. The desktop program sees to that (`src/window.ts`). */
export function isFocusTheftBlocked() {
  const { featurePolicy } = document as { featurePolicy?: { features: () => string[] } }
  return Boolean(featurePolicy?.features().includes('focus-without-user-activation'))
}

/** Runs a action that reaches outside the page, telling it whether the user asked for it. One that comes meanwhile is dropped. */
export type RunAfterClickCheck = (action: (byUser: boolean) => unknown, needsClick?: boolean) => unknown

export function useClickInPage(frame: RefObject<Element | null>, onWait: () => void): RunAfterClickCheck {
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
