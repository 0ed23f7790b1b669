// While an answer is being written, its cards appear and move. So a button that pays or sends something can get under the
// pointer just before the user clicks on something else, such as a link or another button. Whoever writes the text of the
// answer can choose where.
import { ignoreClicksUntilPause, noticingMs } from '#base/ignoreEarlyClicks.ts'
import { isMeantForPreviousPage } from '#base/isMeantForPreviousPage.ts'
import { stopAutoScroll } from '../scrollEvents.ts'

const SAMPLE_INTERVAL_MS = 100
/** After each turn of the mouse wheel, the page scrolls for about this long. */
const SCROLLING_MS = 300

const CARD = '[data-card]'

/** The buttons that use `ignoreMisplacedClick`. */
const guardedButtons = new Set<Element>()
/** Where the cards of these buttons, and all links and buttons in them, were a moment ago. */
let recentLayouts: Map<Element, DOMRect>[] = []
let timer: ReturnType<typeof setInterval> | undefined
let scrolledAt = -Infinity

function saveLayout() {
  const layout = new Map<Element, DOMRect>()
  for (const card of new Set([...guardedButtons].map((button) => button.closest(CARD)))) {
    // The card comes first, so that `findLast` finds a button rather than its card.
    for (const element of card ? [card, ...card.querySelectorAll('a, button')] : [])
      layout.set(element, element.getBoundingClientRect())
  }
  // A user who scrolls sees where the cards are. So forget where they were.
  const isScrolling = performance.now() - scrolledAt < SCROLLING_MS
  recentLayouts = isScrolling ? [] : [layout, ...recentLayouts].slice(0, noticingMs() / SAMPLE_INTERVAL_MS + 1)
}

/** Whether another button or link, or something outside the card, was at the clicked position a moment ago. */
function hasLayoutShifted({ currentTarget, clientX, clientY }: MouseEvent) {
  const button = currentTarget as Element
  const now = button.getBoundingClientRect()
  // On a touch screen, a tap just beside a button also hits the button.
  const x = Math.min(Math.max(clientX, now.left), now.right)
  const y = Math.min(Math.max(clientY, now.top), now.bottom)
  return recentLayouts.some((layout) => {
    if (!layout.has(button)) return false
    const [target] =
      [...layout].findLast(([, { left, right, top, bottom }]) => x >= left && x <= right && y >= top && y <= bottom) ??
      []
    return target !== button && target !== button.closest(CARD)
  })
}

/**
 * Whether a page that the assistant wrote had the focus until the last press of the mouse. Until then, the suggestions of
 * a field in that page may have covered the amount.
 */
let mayHaveBeenCovered = false

function handleMouseDown() {
  mayHaveBeenCovered = document.activeElement instanceof HTMLIFrameElement
}

/** With a longer pause, a user who clicks again and again while the answer is being written could approve nothing. */
const waitForShortPause = (button: Element) => ignoreClicksUntilPause(button, noticingMs(), noticingMs())

function blockMisplacedClick(click: MouseEvent) {
  // `detail` counts the clicks. It is 0 for a click by keyboard or screen reader, which is always valid. The second
  // click of a double click is never valid: it could confirm something that the first click has only just revealed.
  if (click.detail === 0) return
  if (click.detail === 1 && !mayHaveBeenCovered && !hasLayoutShifted(click) && !isMeantForPreviousPage()) return
  click.stopPropagation()
  const button = click.currentTarget as Element
  // Look disabled for as long as `isMeantForPreviousPage` ignores clicks.
  if (isMeantForPreviousPage()) ignoreClicksUntilPause(button)
  else waitForShortPause(button)
  // Stop the chat from scrolling, so that the next click hits the intended button.
  stopAutoScroll(button)
}

function handleScroll({ timeStamp }: Event) {
  scrolledAt = timeStamp
}

/**
 * A `ref` for a button that pays or sends something. Ignores a click if the button has only just appeared, or if
 * something else was at the clicked position a moment ago, such as a link or a page that the assistant wrote. Also ignores
 * a click that takes the focus from such a page.
 */
export function ignoreMisplacedClick(button: HTMLElement | null) {
  if (!button) return
  // If the user has just worked in such a page, close its suggestions now. Otherwise the first click would be ignored.
  if (document.activeElement instanceof HTMLIFrameElement) document.activeElement.blur()
  if (!guardedButtons.size) timer = setInterval(saveLayout, SAMPLE_INTERVAL_MS)
  guardedButtons.add(button)
  button.addEventListener('click', blockMisplacedClick)
  waitForShortPause(button)
  return () => {
    guardedButtons.delete(button)
    if (!guardedButtons.size) clearInterval(timer)
    button.removeEventListener('click', blockMisplacedClick)
  }
}

addEventListener('mousedown', handleMouseDown, { capture: true })
addEventListener('wheel', handleScroll, { capture: true, passive: true })
addEventListener('touchmove', handleScroll, { capture: true, passive: true })
