import { startTransition, useCallback, useEffect, useOptimistic, useRef, useState } from 'react'
import { useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'

export type ChangeControls<Controls> = (patch: Partial<Controls>) => void

/**
 * Keeps all controls of a workspace in one object. When `resetKey` changes, for example with the section's filters, all
 * controls except `keptControls` are reset before a request is sent with the old ones.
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
  const change = useCallback<ChangeControls<Controls>>(
    (patch) => setControls((before) => ({ ...before, ...patch })),
    [],
  )
  return [controls, change] as const
}

/**
 * Clears a filter of the workspace, such as the clicked store, when the section's own filter of the same kind changes.
 * Otherwise the section would name one store and show the figures of another. `sectionValues` holds the section's
 * filters.
 */
export function useResetOnSectionFilterChange<Controls>(
  sectionValues: Partial<Record<keyof Controls, string | undefined>>,
  change: ChangeControls<Controls>,
) {
  const [lastValues, setLastValues] = useState(sectionValues)
  for (const name in sectionValues) {
    if (sectionValues[name] === lastValues[name]) continue
    setLastValues(sectionValues)
    change({ [name]: undefined } as Partial<Controls>)
  }
}

/** Shows a control's new value at once, while the workspace re-renders in a transition. */
export function useOptimisticValue<Value>(value: Value, onChange: (value: Value) => void) {
  const [displayed, display] = useOptimistic(value)
  const change = (next: Value) =>
    startTransition(() => {
      display(next)
      onChange(next)
    })
  return [displayed, change] as const
}

/**
 * Provides `changeAndScroll`, with which alerts and charts change the controls and scroll down to the list. Pass
 * `listCard` to the `ListCard` as its `ref`.
 */
export function useChangeAndScrollToList<Controls>(change: ChangeControls<Controls>) {
  const listCard = useRef<HTMLDivElement>(null)
  const changeAndScroll = useCallback<ChangeControls<Controls>>(
    (patch) => {
      change(patch)
      listCard.current?.scrollIntoView({ block: 'nearest' })
    },
    [change],
  )
  return { changeAndScroll, listCard }
}

/**
 * Hides the section's period filter while the chosen view ignores the period. The filter stays hidden if a click on a
 * figure of that view opens the list, because the list must ignore the period too to add up to that figure. To show the
 * filter again, change the view with the returned function.
 */
export function useHidePeriodFilterWhileUnused<Controls>(
  isUnused: boolean,
  change: ChangeControls<Controls>,
): ChangeControls<Controls> {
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
    // `typed` is updated in a transition, so it may be older than the text in the box. Report the pause in a transition
    // too. Otherwise an older text could be taken for the final one.
    const timer = setTimeout(() => startTransition(() => setTextAtPause(typed)), delayMs)
    return () => clearTimeout(timer)
  }, [typed, delayMs])
  return settled
}
