import { type FocusEvent, type KeyboardEvent, useEffect, useRef } from 'react'

const CURRENT = '[aria-current=page]'

function limitTabStopsToOneRow(list: Element, chosen?: Element) {
  const rows = [...list.children]
  const kept =
    rows.find((row) => row === chosen) ??
    rows.find((row) => row.querySelector(CURRENT)) ??
    rows.find((row) => row.querySelector('a'))
  for (const row of rows) {
    const tabIndex = row === kept ? 0 : -1
    for (const control of row.querySelectorAll<HTMLElement>('a, button'))
      if (control.tabIndex !== tabIndex) control.tabIndex = tabIndex
  }
}

/**
 * Use this for a long list of links. The arrow keys move between the links. Tab visits only one row, so that the user
 * need not pass through the whole list to reach the page.
 */
export function useArrowKeyNavigation() {
  const ref = useRef<HTMLUListElement>(null)
  const lastFocused = useRef<Element>(undefined)
  useEffect(() => {
    if (ref.current) limitTabStopsToOneRow(ref.current, lastFocused.current)
  })

  function onFocus({ currentTarget, target }: FocusEvent) {
    const row = [...currentTarget.children].find((child) => child.contains(target))
    // Ignore the focus in a row's menu. The menu's element is outside the list, but React passes its events to this
    // handler.
    if (!row) return
    lastFocused.current = row
    limitTabStopsToOneRow(currentTarget, row)
  }

  function onKeyDown(event: KeyboardEvent) {
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    const links = [...event.currentTarget.querySelectorAll('a')]
    const index = links.indexOf(event.target as HTMLAnchorElement)
    if (!step || index < 0 || event.altKey) return
    event.preventDefault()
    links[index + step]?.focus()
  }

  return { ref, onFocus, onKeyDown }
}
