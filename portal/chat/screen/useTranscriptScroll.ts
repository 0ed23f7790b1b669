import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type WheelEvent } from 'react'
import { useScrollRail } from '#kit/useScrollRail.ts'
import { READER_INTERACTION } from '#messages/readerInteraction.ts'
import { loadOlderMessages } from '../runtime/loading.ts'
import type { ConversationState } from '../runtime/messageTypes.ts'

const NEAR_END = 80
const NEAR_TOP = 600
/** A gesture needs some frames to get clear of the end; pulling the view back in each of them would trap it there. */
const GESTURE_MS = 200

/** Keeps the transcript at its end until the reader leaves it, and in place while older pages arrive above. */
export function useTranscriptScroll(id: string, { messages, streaming, cursor }: ConversationState) {
  const { ref: box, rail, update: updateRail, jump } = useScrollRail([messages.length])
  const viewport = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const dock = useRef<HTMLDivElement>(null)
  const [away, setAway] = useState(false)
  const view = useRef({ following: true, top: 0, height: 0, gestureUntil: 0 }).current

  const follow = useCallback(
    (following: boolean) => {
      view.following = following
      setAway(!following)
    },
    [view],
  )

  function remember(scroller: HTMLElement) {
    view.top = scroller.scrollTop
    view.height = scroller.scrollHeight
  }

  const keepEndInSight = useEffectEvent(() => {
    if (!box.current) return
    if (view.following && performance.now() >= view.gestureUntil) box.current.scrollTop = box.current.scrollHeight
    remember(box.current)
  })

  function onScroll() {
    if (!box.current) return
    const { scrollTop, scrollHeight, clientHeight } = box.current
    // Only a move upwards leaves the end: the event of our own jump may arrive when the answer has grown again.
    if (scrollHeight - scrollTop - clientHeight < NEAR_END) follow(true)
    else if (scrollTop < view.top) follow(false)
    remember(box.current)
    updateRail()
    if (scrollTop < NEAR_TOP) void loadOlderMessages(id)
  }

  function onGesture() {
    view.gestureUntil = performance.now() + GESTURE_MS
  }

  // A new cursor means a new page at the top.
  useLayoutEffect(() => {
    const scroller = box.current
    if (!scroller) return
    if (!view.following) scroller.scrollTop += scroller.scrollHeight - view.height
    // A page too short to scroll would never ask for the one before it.
    if (scroller.scrollHeight <= scroller.clientHeight) void loadOlderMessages(id)
  }, [cursor])

  useLayoutEffect(() => {
    if (streaming) follow(true)
  }, [streaming, follow])

  useLayoutEffect(() => keepEndInSight(), [messages])

  useLayoutEffect(() => {
    function fit() {
      viewport.current?.style.setProperty('--chat-dock-height', `${dock.current?.offsetHeight}px`)
      keepEndInSight()
    }
    const sizes = new ResizeObserver(fit)
    for (const { current } of [box, content, dock]) if (current) sizes.observe(current)
    fit()
    return () => sizes.disconnect()
  }, [box])

  useEffect(() => {
    const listening = new AbortController()
    box.current?.addEventListener(READER_INTERACTION, () => follow(false), listening)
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
