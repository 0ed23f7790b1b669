import { type RefObject, useEffect, useState } from 'react'
import { turnAnchorId } from '../turns/turnAnchor.ts'
import type { QuestionEntry } from './collectQuestions.ts'

const READING_LINE_PX = 96
const SCROLL_END_MS = 1400

export const findTurnElement = (turnId = '') => document.getElementById(turnAnchorId(turnId))

/** Returns the index of the turn that the user is reading, and whether the user is scrolling. */
export function useReadingPosition(box: RefObject<HTMLElement | null>, turns: QuestionEntry[]) {
  const [active, setActive] = useState(0)
  const [isScrolling, setIsScrolling] = useState(false)
  // Use a single string as the dependency, so that the effect does not run again while an answer is streaming.
  const turnIds = turns.map(({ id }) => id).join()

  useEffect(() => {
    const scroller = box.current
    if (!scroller) return
    const ids = turnIds.split(',')
    let frame = 0

    const updateActiveTurn = () => {
      frame = 0
      const line = scroller.getBoundingClientRect().top + READING_LINE_PX
      const isReached = (id: string) =>
        (findTurnElement(id)?.getBoundingClientRect().top ?? Number.POSITIVE_INFINITY) <= line
      setActive(Math.max(0, ids.findLastIndex(isReached)))
    }
    let scrollEndTimer: ReturnType<typeof setTimeout> | undefined
    const onScroll = () => {
      frame ||= requestAnimationFrame(updateActiveTurn)
      setIsScrolling(true)
      clearTimeout(scrollEndTimer)
      scrollEndTimer = setTimeout(() => setIsScrolling(false), SCROLL_END_MS)
    }

    updateActiveTurn()
    scroller.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      scroller.removeEventListener('scroll', onScroll)
      cancelAnimationFrame(frame)
      clearTimeout(scrollEndTimer)
      setIsScrolling(false)
    }
  }, [box, turnIds])

  return { active, isScrolling }
}
