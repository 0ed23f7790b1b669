import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react'
import { preferredScrollBehavior } from '#base/useMediaQuery.ts'

export type RailState = { overflow: boolean; from: number; peek: boolean }

const HIDE_AFTER_MS = 1200
const MIN_RANGE = 4
const MIN_MOVE = 0.002

const maxScrollTopOf = (box: HTMLElement) => box.scrollHeight - box.clientHeight

/**
 * Provides the state of a `ScrollRail`. Attach `ref` to the scrolling element, and call `update` on each of its scroll
 * events. If one of the `dependencies` changes, the height of the content is measured again.
 */
export function useScrollRail<Box extends HTMLElement = HTMLDivElement>(dependencies: DependencyList = []) {
  const ref = useRef<Box>(null)
  const hideTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [rail, setRail] = useState<RailState>({ overflow: false, from: 0, peek: false })

  const update = useCallback(() => {
    if (!ref.current) return
    const range = maxScrollTopOf(ref.current)
    const overflow = range > MIN_RANGE
    const from = overflow ? ref.current.scrollTop / range : 0
    clearTimeout(hideTimer.current)
    hideTimer.current = setTimeout(() => setRail((previous) => ({ ...previous, peek: false })), HIDE_AFTER_MS)
    setRail((previous) => {
      if (previous.overflow !== overflow || Math.abs(previous.from - from) >= MIN_MOVE)
        return { overflow, from, peek: true }
      return previous.peek ? previous : { ...previous, peek: true }
    })
  }, [])

  const jump = useCallback((fraction: number) => {
    ref.current?.scrollTo({ top: fraction * maxScrollTopOf(ref.current), behavior: preferredScrollBehavior() })
  }, [])

  useEffect(() => {
    update()
    window.addEventListener('resize', update)
    return () => {
      window.removeEventListener('resize', update)
      clearTimeout(hideTimer.current)
    }
  }, [update, ...dependencies])

  return { ref, rail, update, jump }
}
