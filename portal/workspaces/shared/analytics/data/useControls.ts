import { startTransition, useCallback, useEffect, useOptimistic, useRef, useState } from 'react'
import { useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'

export type Change<Controls> = (patch: Partial<Controls>) => void

/**
 * All of a workspace's controls in one record; `change` keeps its identity. When `subject` changes (the period, the
 * section's filters) they start anew, but for those in `kept`, before anything is asked with the old ones.
 */
export function useControls<Controls extends object>(start: Controls, subject = '', kept: Array<keyof Controls> = []) {
  const [controls, setControls] = useState(start)
  const [lastSubject, setLastSubject] = useState(subject)
  if (lastSubject !== subject) {
    setLastSubject(subject)
    setControls({ ...start, ...Object.fromEntries(kept.map((name) => [name, controls[name]])) })
  }
  const change = useCallback<Change<Controls>>((patch) => setControls((before) => ({ ...before, ...patch })), [])
  return [controls, change] as const
}

/** A control that answers in the frame of its key or click, while the workspace round it follows between frames. */
export function useImmediateValue<Value>(value: Value, onChange: (value: Value) => void) {
  const [shown, show] = useOptimistic(value)
  const change = (next: Value) =>
    startTransition(() => {
      show(next)
      onChange(next)
    })
  return [shown, change] as const
}

/** For an alert or a chart: what it leads to lies under it, often out of sight. `listCard` is the `ListCard`'s `ref`. */
export function useChangeAndScroll<Controls>(change: Change<Controls>) {
  const listCard = useRef<HTMLDivElement>(null)
  const changeAndScroll = useCallback<Change<Controls>>(
    (patch) => {
      change(patch)
      listCard.current?.scrollIntoView({ block: 'nearest' })
    },
    [change],
  )
  return { changeAndScroll, listCard }
}

/**
 * For a workspace of which some views have no use for the section's period: `hides` while one of them is chosen. A figure
 * that is clicked there was counted without the period, and so must be the list behind it. The period therefore comes
 * back only with the result, which the view switch calls in place of `change`.
 */
export function useViewsWithoutPeriod<Controls>(hides: boolean, change: Change<Controls>): Change<Controls> {
  const [hidden, setHidden] = useState(hides)
  if (hides && !hidden) setHidden(true)
  useHideSectionPeriod(hidden)
  return (patch) => {
    setHidden(false)
    change(patch)
  }
}

/** What to ask for a `SearchBox`: its text, trimmed, once the typing pauses. An emptied box counts at once. */
export function useDebouncedSearch(typed: string, delayMs: number): string {
  const [settled, setSettled] = useState('')
  const [pausedAt, setPausedAt] = useState<string>()
  if (!typed && settled) setSettled('')
  if (pausedAt !== undefined) {
    setPausedAt(undefined)
    if (pausedAt === typed) setSettled(typed.trim())
  }
  useEffect(() => {
    // As a transition it queues behind a key that is still on its way here (`useImmediateValue`), and is then no pause.
    const timer = setTimeout(() => startTransition(() => setPausedAt(typed)), delayMs)
    return () => clearTimeout(timer)
  }, [typed, delayMs])
  return settled
}
