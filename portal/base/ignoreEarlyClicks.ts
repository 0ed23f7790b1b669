/** Nobody notices in less time that something has appeared below the pointer. */
const NOTICING_MS = 500
/** The same for somebody who is clicking quickly, and does not stop at once. */
const STOPPING_MS = 1000
const ANIMATION_ID = 'ignore-early-clicks'
/** The two clicks of a double click are less than this apart. */
const SAME_PLACE_PX = 16

/** The first event of the pointer after the last context menu was opened. The page gets none until the menu has closed. */
let returnFromMenu: PointerEvent | undefined

/** A page that the assistant wrote can have the user click again and again where a button is about to appear. */
export const noticingMs = () => (document.querySelector('iframe') ? STOPPING_MS : NOTICING_MS)

/** The first click of a double click on a context menu closes the menu. The second one hits what was below it. */
function ignoreDoubleClickOnMenu(click: MouseEvent) {
  // On a touch screen, the first event after the menu is the next tap, which is valid.
  if (returnFromMenu?.pointerType !== 'mouse') return
  const { timeStamp, clientX, clientY } = returnFromMenu
  const distance = Math.hypot(click.clientX - clientX, click.clientY - clientY)
  if (distance > SAME_PLACE_PX || click.timeStamp - timeStamp > NOTICING_MS) return
  click.preventDefault()
  click.stopPropagation()
}

/**
 * A `ref` for something new that a stranger's site may have put below the pointer. Until the user has not clicked anywhere
 * for a moment, the element ignores clicks and looks disabled. Pages that the assistant wrote ignore clicks too, because
 * the portal could not see those. It ignores clicks for `ms`, and after each further click for `pauseMs`.
 */
export function ignoreClicksUntilPause(element: Element | null, ms = STOPPING_MS, pauseMs = STOPPING_MS) {
  if (!element) return
  element.addEventListener('click', ignoreDoubleClickOnMenu as EventListener, { capture: true })
  for (const ignoring of [element, ...document.querySelectorAll('iframe')]) {
    const look = { pointerEvents: ['none', 'none'], ...(ignoring === element && { opacity: [0.4, 0.4] }) }
    ignoring.animate(look, { duration: pauseMs, id: ANIMATION_ID }).currentTime = pauseMs - ms
  }
}

/** The same for something that has appeared in an answer. Waits less if there is no page that the assistant wrote. */
export const ignoreEarlyClicks = (element: Element | null) => ignoreClicksUntilPause(element, noticingMs())

function restartWaits() {
  for (const animation of document.getAnimations()) if (animation.id === ANIMATION_ID) animation.currentTime = 0
}

function handlePointerOver(event: PointerEvent) {
  returnFromMenu = event
}

function handleContextMenu() {
  // Firefox sends no `pointermove` when the menu closes, and Chromium no `pointerenter`.
  addEventListener('pointerover', handlePointerOver, { capture: true, once: true })
}

addEventListener('contextmenu', handleContextMenu, { capture: true })
// Unlike `click`, this also counts a click that `#base/clicks.ts` ignores. Unlike `pointerdown`, it does not count scrolling.
addEventListener('mousedown', restartWaits, { capture: true })
