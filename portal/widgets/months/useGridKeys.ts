import { type FocusEvent, type KeyboardEvent, useEffect, useRef } from 'react'

const STOP = 'button:not(:disabled)'
const WEEK = 7

const buttonsIn = (box: Element) => [...box.querySelectorAll<HTMLElement>(STOP)]

function keepOneTabStop(grid: Element, chosen?: Element) {
  const stops = buttonsIn(grid)
  const kept = stops.find((stop) => stop === chosen) ?? grid.querySelector(`[aria-current] ${STOP}`) ?? stops[0]
  for (const stop of stops) stop.tabIndex = stop === kept ? 0 : -1
}

/** Returns the same weekday's button in the nearest week that has one. */
function sameWeekdayButton(grid: Element, from: Element, step: number) {
  const cells = [...grid.querySelectorAll('td')]
  for (let index = cells.findIndex((cell) => cell.contains(from)) + step; cells[index]; index += step) {
    const stop = cells[index]?.querySelector<HTMLElement>(STOP)
    if (stop) return stop
  }
}

/** Makes a month's table a single Tab stop, which starts at today. The arrow keys move between its buttons. */
export function useGridKeys() {
  const ref = useRef<HTMLTableElement>(null)
  const lastFocused = useRef<Element>(undefined)
  useEffect(() => {
    if (ref.current) keepOneTabStop(ref.current, lastFocused.current)
  })

  function onFocus({ currentTarget, target }: FocusEvent) {
    lastFocused.current = target
    keepOneTabStop(currentTarget, target)
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.altKey || event.ctrlKey || event.metaKey) return
    const grid = event.currentTarget
    const from = event.target as HTMLElement
    const stops = buttonsIn(grid)
    const targets: Record<string, HTMLElement | undefined> = {
      ArrowLeft: stops[stops.indexOf(from) - 1],
      ArrowRight: stops[stops.indexOf(from) + 1],
      ArrowUp: sameWeekdayButton(grid, from, -WEEK),
      ArrowDown: sameWeekdayButton(grid, from, WEEK),
      Home: stops[0],
      End: stops.at(-1),
    }
    if (!Object.hasOwn(targets, event.key)) return
    event.preventDefault()
    targets[event.key]?.focus()
  }

  return { ref, onFocus, onKeyDown }
}
