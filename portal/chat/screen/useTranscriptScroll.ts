import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type WheelEvent } from 'react'
import { isNearEnd } from '#base/isNearEnd.ts'
import { loadOlderMessages } from '#conversations/loading.ts'
import type { ConversationState } from '#conversations/messageTypes.ts'
import { useCustomScrollbar } from '#kit/lists/useCustomScrollbar.ts'
import { LONG_CARD, STOP_FOLLOWING_END } from '#messages/stopFollowingEnd.ts'
import { type ReadingPosition, readingPosition, restorePosition } from './readingPosition.ts'

const NEAR_TOP = 600
/** A gesture needs some frames to get clear of the end; pulling the view back in each of them would trap it there. */
const GESTURE_MS = 200

const sizeOf = ({ clientWidth, clientHeight }: Element) => `${clientWidth}x${clientHeight}`

/** Keeps the transcript at its end until the reader leaves it, and in place whatever arrives or grows above. */
export function useTranscriptScroll(id: string, { messages, streaming, cursor }: ConversationState) {
  const { ref: box, rail, update: updateRail, jump } = useCustomScrollbar([messages.length])
  const viewport = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const dock = useRef<HTMLDivElement>(null)
  const [away, setAway] = useState(false)
  const view = useRef({
    following: true,
    top: 0,
    size: '',
    gestureUntil: 0,
    reading: undefined as ReadingPosition | undefined,
  }).current

  const follow = useCallback(
    (following: boolean) => {
      view.following = following
      view.reading = following || !box.current ? undefined : readingPosition(box.current)
      setAway(!following && box.current !== null && !isNearEnd(box.current))
    },
    [view, box],
  )

  /** Whoever follows the answer reads on from there. */
  const showQuestionOf = useEffectEvent((card: Element) => {
    if (!view.following) return
    card.closest('[data-turns] > *')?.previousElementSibling?.scrollIntoView()
    follow(false)
  })

  /** After the transcript has changed: back to its end, or to what was being read. */
  const keepPosition = useEffectEvent(() => {
    const scroller = box.current
    if (!scroller) return
    if (!view.following) view.reading = restorePosition(view.reading, scroller)
    else if (performance.now() >= view.gestureUntil) scroller.scrollTop = scroller.scrollHeight
    view.top = scroller.scrollTop
    view.size = sizeOf(scroller)
    // What the reader unfolds stops the following, and may still leave nothing below.
    setAway(!view.following && !isNearEnd(scroller))
  })

  function onScroll() {
    const scroller = box.current
    if (!scroller) return
    // A window that changes its size moves the text too, and that is not the reader leaving.
    const movedUp = scroller.scrollTop < view.top && sizeOf(scroller) === view.size
    // A scroll is reported before a change of size in the same frame.
    if (!view.following) view.reading = restorePosition(view.reading, scroller)
    const { scrollTop } = scroller
    // Only a move upwards leaves the end: the event of our own jump may arrive when the answer has grown again.
    if (isNearEnd(scroller)) follow(true)
    else if (movedUp && view.following) follow(false)
    else setAway(!view.following)
    view.top = scrollTop
    updateRail()
    if (scrollTop < NEAR_TOP) void loadOlderMessages(id)
  }

  function onGesture() {
    view.gestureUntil = performance.now() + GESTURE_MS
  }

  // A page too short to scroll would never ask for the one before it.
  useEffect(() => {
    if (box.current && box.current.scrollHeight <= box.current.clientHeight) void loadOlderMessages(id)
  }, [cursor])

  useLayoutEffect(() => {
    if (!streaming) return
    follow(true)
    keepPosition()
  }, [streaming, follow])

  // Sizes are reported once a frame and before it is painted. Measuring after each piece of text would lay out twice.
  useLayoutEffect(() => {
    function fit() {
      viewport.current?.style.setProperty('--chat-dock-height', `${dock.current?.offsetHeight}px`)
      keepPosition()
    }
    const sizes = new ResizeObserver(fit)
    for (const { current } of [box, content, dock]) if (current) sizes.observe(current)
    fit()
    return () => sizes.disconnect()
  }, [box])

  // Before the effects of the cards, which may arrive together with the screen.
  useLayoutEffect(() => {
    const listening = new AbortController()
    box.current?.addEventListener(STOP_FOLLOWING_END, () => follow(false), listening)
    box.current?.addEventListener(LONG_CARD, ({ target }) => showQuestionOf(target as Element), listening)
    return () => listening.abort()
  }, [box, follow])

  function goToEnd() {
    follow(true)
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
