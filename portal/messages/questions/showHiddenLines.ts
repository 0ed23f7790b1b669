import { ignoreDoubleClick } from '#base/clicks.ts'
import { isMeantForPreviousPage } from '#base/isMeantForPreviousPage.ts'

/**
 * Call this before a click accepts a text of the assistant. If the end of `text` is out of sight in the scrollable
 * `box`, scrolls to the next lines and returns true. One of them could order a payment. Also returns true if the click was
 * probably meant for a site that was in front of the portal.
 */
export function showHiddenLines(text: Element | null | undefined, box: Element | null | undefined) {
  if (isMeantForPreviousPage()) return true
  if (!text || !box) return false
  // The row with the send button covers the end of the box.
  const sendRow = box.querySelector('[data-send-row]')
  const visibleEnd = sendRow?.getBoundingClientRect().top ?? box.getBoundingClientRect().bottom
  const hidden = text.getBoundingClientRect().bottom - visibleEnd
  if (hidden < 1) return false
  ignoreDoubleClick()
  // Scroll by less than the visible height, because the last visible line may be cut off. Do not scroll further than
  // necessary: the next click at the same place must hit the same option.
  box.scrollTop += Math.min(Math.ceil(hidden), box.clientHeight * 0.8)
  return true
}
