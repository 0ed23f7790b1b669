import { type FocusEvent, type KeyboardEvent, useEffect, useRef } from 'react'

const ENABLED_BUTTON = 'button:not(:disabled)'
const WEEK = 7

const findEnabledButtons = (box: Element) => [...box.querySelectorAll<HTMLElement>(ENABLED_BUTTON)]

function keepSingleTabStop(grid: Element, preferred?: Element) {
  const buttons = findEnabledButtons(grid)
  const tabStop =
    buttons.find((stop) => stop === preferred) ?? grid.querySelector(`[aria-current] ${ENABLED_BUTTON}`) ?? buttons[0]
  for (const stop of buttons) stop.tabIndex = stop === tabStop ? 0 : -1
}

/** Returns the button of the same weekday in the nearest week that has one. `step` is 7 or -7 cells. */
function findButtonOnSameWeekday(grid: Element, from: Element, step: number) {
  const cells = [...grid.querySelectorAll('td')]
  for (let index = cells.findIndex((cell) => cell.contains(from)) + step; cells[index]; index += step) {
    const stop = cells[index]?.querySelector<HTMLElement>(ENABLED_BUTTON)
    if (stop) return stop
  }
}

/**
 * Returns props for the table of a month. With them, Tab stops only once in the table, at first on today's button. The
 * arrow keys move between the buttons.
 */
export function useArrowKeyNavigation() {
  const ref = useRef<HTMLTableElement>(null)
  const lastFocused = useRef<Element>(undefined)
  useEffect(() => {
    if (ref.current) keepSingleTabStop(ref.current, lastFocused.current)
  })

  function onFocus({ currentTarget, target }: FocusEvent) {
    lastFocused.current = target
    keepSingleTabStop(currentTarget, target)
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.altKey || event.ctrlKey || event.metaKey) return
    const grid = event.currentTarget
    const from = event.target as HTMLElement
    const stops = findEnabledButtons(grid)
    const targets: Record<string, HTMLElement | undefined> = {
      ArrowLeft: stops[stops.indexOf(from) - 1],
      ArrowRight: stops[stops.indexOf(from) + 1],
      ArrowUp: findButtonOnSameWeekday(grid, from, -WEEK),
      ArrowDown: findButtonOnSameWeekday(grid, from, WEEK),
      Home: stops[0],
      End: stops.at(-1),
    }
    if (!Object.hasOwn(targets, event.key)) return
    event.preventDefault()
    targets[event.key]?.focus()
  }

  return { ref, onFocus, onKeyDown }
}
