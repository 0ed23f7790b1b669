import { startTransition, useCallback, useEffect, useOptimistic, useRef, useState } from 'react'
import { useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'

export type Change<Controls> = (patch: Partial<Controls>) => void

/**
 * Keeps all controls of a workspace in one record; `change` is a stable function. If `resetKey` changes, for example
 * with the section's filters, all controls are reset except `keptControls`, before a request is sent with the old ones.
 */
export function useControls<Controls extends object>(
  initialControls: Controls,
  resetKey = '',
  keptControls: Array<keyof Controls> = [],
) {
  const [controls, setControls] = useState(initialControls)
  const [lastResetKey, setLastResetKey] = useState(resetKey)
  if (lastResetKey !== resetKey) {
    setLastResetKey(resetKey)
    setControls({ ...initialControls, ...Object.fromEntries(keptControls.map((name) => [name, controls[name]])) })
  }
  const change = useCallback<Change<Controls>>((patch) => setControls((before) => ({ ...before, ...patch })), [])
  return [controls, change] as const
}

/**
 * Clears a drill-down filter when the section's filter for the same thing changes. Otherwise the section would name one
 * store and show the figures of another. `sectionValues` maps each drill to the section's value.
 */
export function useClearReplacedDrills<Controls>(
  sectionValues: Partial<Record<keyof Controls, string | undefined>>,
  change: Change<Controls>,
) {
  const [lastValues, setLastValues] = useState(sectionValues)
  for (const drill in sectionValues) {
    if (sectionValues[drill] === lastValues[drill]) continue
    setLastValues(sectionValues)
    change({ [drill]: undefined } as Partial<Controls>)
  }
}

/** Shows a control's new value at once, while the workspace re-renders in a transition. */
export function useImmediateValue<Value>(value: Value, onChange: (value: Value) => void) {
  const [displayed, display] = useOptimistic(value)
  const change = (next: Value) =>
    startTransition(() => {
      display(next)
      onChange(next)
    })
  return [displayed, change] as const
}

/**
 * For alerts and charts that change the list below them: changes the controls and scrolls to the list. Pass `listCard`
 * to the `ListCard` as its `ref`.
 */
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
 * Hides the section's period filter while the chosen view does not use it. The filter stays hidden if a click on a
 * figure of that view opens the list: the list must ignore the period too, or it would not add up to the figure. Pass
 * the returned function to the view switch instead of `change`. It shows the filter again.
 */
export function useHidePeriodWhileUnused<Controls>(isUnused: boolean, change: Change<Controls>): Change<Controls> {
  const [hidden, setHidden] = useState(isUnused)
  if (isUnused && !hidden) setHidden(true)
  useHideSectionPeriod(hidden)
  return (patch) => {
    setHidden(false)
    change(patch)
  }
}

/**
 * Returns the trimmed text of a `SearchBox` once the user pauses typing. If the box is emptied, it returns '' at once.
 */
export function useDebouncedSearch(typed: string, delayMs: number): string {
  const [settled, setSettled] = useState('')
  const [textAtPause, setTextAtPause] = useState<string>()
  if (!typed && settled) setSettled('')
  if (textAtPause !== undefined) {
    setTextAtPause(undefined)
    if (textAtPause === typed) setSettled(typed.trim())
  }
  useEffect(() => {
    // `typed` lags behind the text in the box, because `useImmediateValue` passes it on in a transition. Report the
    // pause in a transition too. Otherwise it would overtake a key press that is still pending.
    const timer = setTimeout(() => startTransition(() => setTextAtPause(typed)), delayMs)
    return () => clearTimeout(timer)
  }, [typed, delayMs])
  return settled
}
