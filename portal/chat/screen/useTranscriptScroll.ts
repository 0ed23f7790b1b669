import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type WheelEvent } from 'react'
import { isScrolledNearEnd } from '#base/isScrolledNearEnd.ts'
import { handlesKeyPresses } from '#base/typing.ts'
import { loadOlderMessages } from '#conversations/loading.ts'
import type { ConversationState } from '#conversations/messageTypes.ts'
import { useScrollRail } from '#kit/lists/useScrollRail.ts'
import { STOP_AUTO_SCROLL } from '#messages/scrollEvents.ts'
import { getReadingPosition, type ReadingPosition, restoreReadingPosition } from './readingPosition.ts'

const NEAR_TOP = 600
/**
 * For how long the transcript does not jump back to its end after a scroll gesture. Without this pause, the user could
 * not scroll up while an answer is being written.
 */
const GESTURE_MS = 200
const SCROLL_UP_KEYS = ['ArrowUp', 'PageUp', 'Home']
const isScrollUpKey = ({ key, shiftKey }: KeyboardEvent) => SCROLL_UP_KEYS.includes(key) || (key === ' ' && shiftKey)

const formatSize = ({ clientWidth, clientHeight }: Element) => `${clientWidth}x${clientHeight}`

/**
 * Keeps the transcript at its end until the user scrolls up. From then on, keeps the visible text in place when content
 * above it changes.
 */
export function useTranscriptScroll(id: string, { messages, streaming, cursor }: ConversationState) {
  const { ref: box, rail, update: updateRail, jump } = useScrollRail([messages.length])
  const viewport = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const dock = useRef<HTMLDivElement>(null)
  const [away, setAway] = useState(false)
  const scrollState = useRef({
    /** Whether auto-scroll is on: the transcript stays at its end while it grows. */
    following: true,
    top: 0,
    size: '',
    /**
     * Not 0 for two frames after elements were added or removed. A scroll event during this time may come from the new
     * layout instead of the user.
     */
    layoutFrame: 0,
    gestureUntil: 0,
    reading: undefined as ReadingPosition | undefined,
  }).current

  const setFollowing = useCallback(
    (following: boolean) => {
      scrollState.following = following
      scrollState.reading = following || !box.current ? undefined : getReadingPosition(box.current)
      setAway(!following && box.current !== null && !isScrolledNearEnd(box.current))
    },
    [scrollState, box],
  )

  /** Scrolls to the end, or back to the text being read, after the transcript has changed. */
  const keepPosition = useEffectEvent(() => {
    const scroller = box.current
    if (!scroller) return
    if (!scrollState.following) scrollState.reading = restoreReadingPosition(scrollState.reading, scroller)
    else if (performance.now() >= scrollState.gestureUntil) scroller.scrollTop = scroller.scrollHeight
    scrollState.top = scroller.scrollTop
    scrollState.size = formatSize(scroller)
    // Auto-scroll may be off although the end is visible, for example after the user has unfolded a part of an answer.
    setAway(!scrollState.following && !isScrolledNearEnd(scroller))
  })

  function onScroll() {
    const scroller = box.current
    if (!scroller) return
    // Resizing the window also moves the text. The user has scrolled only if the size is the same.
    const movedUp = scroller.scrollTop < scrollState.top && formatSize(scroller) === scrollState.size
    // When a preview replaces its placeholder, Safari first lays out the card without content. The transcript is
    // shorter for a moment, which causes a scroll event in the next frame.
    const movedByLayout = scrollState.layoutFrame > 0 && !streaming && performance.now() >= scrollState.gestureUntil
    if (movedUp && movedByLayout && scrollState.following) {
      scroller.scrollTop = scroller.scrollHeight
      return
    }
    // The scroll event comes before the resize observer in the same frame, so restore the position here as well.
    if (!scrollState.following) scrollState.reading = restoreReadingPosition(scrollState.reading, scroller)
    const { scrollTop } = scroller
    // Turn auto-scroll off only if the user has scrolled up. The end may also be out of view because the answer has
    // grown since the last automatic scroll.
    if (isScrolledNearEnd(scroller)) setFollowing(true)
    else if (movedUp && scrollState.following) setFollowing(false)
    else setAway(!scrollState.following)
    scrollState.top = scrollTop
    updateRail()
    if (scrollTop < NEAR_TOP) void loadOlderMessages(id)
  }

  function onGesture() {
    scrollState.gestureUntil = performance.now() + GESTURE_MS
  }
  // Ignore these keys in the composer, where they move the caret instead of scrolling.
  const onKeyDown = useEffectEvent(
    (event: KeyboardEvent) => isScrollUpKey(event) && !handlesKeyPresses(event.target as Element) && onGesture(),
  )

  // Listen on the whole document: after a click on a text, the focus is outside the transcript, but the keys still
  // scroll it.
  useEffect(() => {
    const listening = new AbortController()
    document.addEventListener('keydown', onKeyDown, listening)
    return () => listening.abort()
  }, [])

  // If the messages do not fill the screen, load older ones now, because the user cannot scroll up to load them.
  useEffect(() => {
    if (box.current && box.current.scrollHeight <= box.current.clientHeight) void loadOlderMessages(id)
  }, [cursor])

  useLayoutEffect(() => {
    if (!streaming) return
    setFollowing(true)
    keepPosition()
  }, [streaming, setFollowing])

  // Measure in a resize observer, right before the browser paints. Measuring after each piece of text would force an
  // additional layout.
  useLayoutEffect(() => {
    function fit() {
      viewport.current?.style.setProperty('--chat-dock-height', `${dock.current?.offsetHeight}px`)
      keepPosition()
    }
    const sizes = new ResizeObserver(fit)
    for (const { current } of [box, content, dock]) if (current) sizes.observe(current)
    const changes = new MutationObserver(() => {
      cancelAnimationFrame(scrollState.layoutFrame)
      scrollState.layoutFrame = requestAnimationFrame(() => {
        scrollState.layoutFrame = requestAnimationFrame(() => {
          scrollState.layoutFrame = 0
        })
      })
    })
    if (content.current) changes.observe(content.current, { childList: true, subtree: true })
    fit()
    return () => {
      sizes.disconnect()
      changes.disconnect()
    }
  }, [box])

  useEffect(() => {
    const listening = new AbortController()
    box.current?.addEventListener(STOP_AUTO_SCROLL, () => setFollowing(false), listening)
    return () => listening.abort()
  }, [box, setFollowing])

  function goToEnd() {
    setFollowing(true)
    jump(1)
  }

  const scroller = {
    ref: box,
    onScroll,
    onTouchMove: onGesture,
    onWheel: (event: WheelEvent) => event.deltaY < 0 && onGesture(),
  }
  return { viewport, scroller, content, dock, rail, jump, away, goToEnd }
}
