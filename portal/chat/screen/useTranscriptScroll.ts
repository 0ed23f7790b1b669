import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type WheelEvent } from 'react'
import { isNearEnd } from '#base/isNearEnd.ts'
import { handlesKeys } from '#base/typing.ts'
import { loadOlderMessages } from '#conversations/loading.ts'
import type { ConversationState } from '#conversations/messageTypes.ts'
import { useScrollRail } from '#kit/lists/useScrollRail.ts'
import { STOP_AUTO_SCROLL } from '#messages/scrollEvents.ts'
import { getReadingPosition, type ReadingPosition, restoreReadingPosition } from './readingPosition.ts'

const NEAR_TOP = 600
/**
 * After a scroll gesture, the view does not jump back to the end for this time. Otherwise the user could not scroll
 * away from there while an answer is being written.
 */
const GESTURE_MS = 200
const SCROLL_UP_KEYS = ['ArrowUp', 'PageUp', 'Home']
const scrollsUp = ({ key, shiftKey }: KeyboardEvent) => SCROLL_UP_KEYS.includes(key) || (key === ' ' && shiftKey)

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
    /** Set while the layout of added or removed elements may still cause a scroll event. */
    layoutFrame: 0,
    gestureUntil: 0,
    reading: undefined as ReadingPosition | undefined,
  }).current

  const setFollowing = useCallback(
    (following: boolean) => {
      scrollState.following = following
      scrollState.reading = following || !box.current ? undefined : getReadingPosition(box.current)
      setAway(!following && box.current !== null && !isNearEnd(box.current))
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
    // Unfolding a part of an answer turns auto-scroll off, but the end may still be visible.
    setAway(!scrollState.following && !isNearEnd(scroller))
  })

  function onScroll() {
    const scroller = box.current
    if (!scroller) return
    // Resizing the window also moves the text. The user has scrolled only if the size is the same.
    const movedUp = scroller.scrollTop < scrollState.top && formatSize(scroller) === scrollState.size
    // When a preview replaces its placeholder, Safari first lays out the card without either of them. The transcript is
    // then shorter for a moment, which moves the text. The scroll event follows in the next frame.
    const movedByLayout = scrollState.layoutFrame > 0 && !streaming && performance.now() >= scrollState.gestureUntil
    if (movedUp && movedByLayout && scrollState.following) {
      scroller.scrollTop = scroller.scrollHeight
      return
    }
    // The scroll event comes before the resize observer in the same frame, so restore the position here as well.
    if (!scrollState.following) scrollState.reading = restoreReadingPosition(scrollState.reading, scroller)
    const { scrollTop } = scroller
    // Turn auto-scroll off only if the user has scrolled up. After our own jump to the end, the answer may already have
    // grown again when the scroll event arrives.
    if (isNearEnd(scroller)) setFollowing(true)
    else if (movedUp && scrollState.following) setFollowing(false)
    else setAway(!scrollState.following)
    scrollState.top = scrollTop
    updateRail()
    if (scrollTop < NEAR_TOP) void loadOlderMessages(id)
  }

  function onGesture() {
    scrollState.gestureUntil = performance.now() + GESTURE_MS
  }
  // In the composer, the same keys move the caret. They must not keep the end of a new answer out of view.
  const onKeyDown = useEffectEvent(
    (event: KeyboardEvent) => scrollsUp(event) && !handlesKeys(event.target as Element) && onGesture(),
  )

  // After a click on a text, the focus is outside the transcript, but the keys still scroll it.
  useEffect(() => {
    const listening = new AbortController()
    document.addEventListener('keydown', onKeyDown, listening)
    return () => listening.abort()
  }, [])

  // If the messages do not fill the screen, the user cannot scroll up to load the older ones.
  useEffect(() => {
    if (box.current && box.current.scrollHeight <= box.current.clientHeight) void loadOlderMessages(id)
  }, [cursor])

  useLayoutEffect(() => {
    if (!streaming) return
    setFollowing(true)
    keepPosition()
  }, [streaming, setFollowing])

  // A resize observer reports once per frame, before painting. Measuring after each piece of text would cause a second
  // layout.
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
