import { useEffect, useRef } from 'react'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { stopAutoScroll } from '../scrollEvents.ts'

/** Whether the beginning of an element is in sight, and not below something else. */
function isInSight(element: Element) {
  const { left, top } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(left + 20, top + 20))
}

/** A user who scrolls, or presses the Tab key, again within this time has not read what was on the screen in between. */
const PAUSE_MS = 300

const isInPage = () => document.activeElement instanceof HTMLIFrameElement

/**
 * Whether a page that the assistant wrote has had the focus since the last press of the mouse. Its last fields may only look
 * like fields. Then the user leaves the page with the Tab key and does not notice it.
 */
let mayBelieveToBeInPage = isInPage()

// Wait until the event has ended, because only then is the page the focused element.
addEventListener('blur', () => setTimeout(() => (mayBelieveToBeInPage ||= isInPage())))
addEventListener('mousedown', () => (mayBelieveToBeInPage = false), { capture: true })

/**
 * For a button that pays or sends something: tells whether the user has seen the beginning of what it is for, and shows it.
 * It counts as seen if it is in sight, was in sight before the user scrolled or pressed the Tab key, at most `rememberedMs`
 * ago, or has been shown by an earlier click. It does not count while the chat scrolls by itself, because nobody may be
 * looking.
 */
export function useShownDetails(findDetails: () => Element | null | undefined, rememberedMs = Infinity) {
  const seenAt = useRef(-Infinity)
  const movedAt = useRef(-Infinity)
  function check() {
    const details = findDetails()
    if (details && isInSight(details)) seenAt.current = Math.max(seenAt.current, performance.now())
    return !mayBelieveToBeInPage && performance.now() - seenAt.current < rememberedMs
  }
  function handleMove({ timeStamp }: Event) {
    if (timeStamp - movedAt.current > PAUSE_MS) check()
    movedAt.current = timeStamp
  }
  useEffect(() => {
    const listening = new AbortController()
    const options = { capture: true, passive: true, signal: listening.signal }
    addEventListener('wheel', handleMove, options)
    addEventListener('touchmove', handleMove, options)
    addEventListener('keydown', (press) => press.key === 'Tab' && handleMove(press), options)
    return () => listening.abort()
  })
  function show() {
    const details = findDetails()
    seenAt.current = Infinity
    mayBelieveToBeInPage = false
    // Otherwise Enter, if held down, would show the details and then pay.
    ignoreDoubleClick()
    stopAutoScroll(details ?? null)
    details?.scrollIntoView()
  }
  return { wereShown: check, show }
}
