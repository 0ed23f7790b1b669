import { type KeyboardEvent, type MouseEvent, useLayoutEffect, useRef, useState } from 'react'

const ROW_BUTTON = 'tbody > tr:not(.table-detail, .table-detail *) button[aria-expanded]'

/** Scrolls the row back to `top`, after a statement above it has closed or a payment has moved it in the list. */
export function scrollRowTo(row: HTMLElement, top: number) {
  const shift = () => Math.round(row.getBoundingClientRect().top - top)
  for (let box = row.parentElement; box && shift(); box = box.parentElement) box.scrollTop += shift()
}

type List = {
  open: string | undefined
  keys: string[]
  /** Whether the rows are already the result for the text in the search box. */
  rowsMatchSearch: boolean
}

/**
 * Moves focus between the search box, the rows and the open statement. Spread the returned `keyboard` props on an
 * element around them, and pass `search` as `ref` to the search box.
 */
export function useListFocus({ open, keys, rowsMatchSearch }: List) {
  const box = useRef<HTMLDivElement>(null)
  const search = useRef<HTMLInputElement>(null)
  const clicked = useRef<{ row: HTMLElement; top: number }>(undefined)
  const [enterPressed, setEnterPressed] = useState(false)
  const isShown = open !== undefined && keys.includes(open)

  const findElement = (selector: string) => box.current?.querySelector<HTMLElement>(selector)
  const focusSearch = () => {
    search.current?.focus()
    search.current?.select()
  }

  // After a click on a row, keep the row where it was on the screen and move focus to its statement, or back to the row
  // if it closes. If a search brings back the open row, nobody clicked, and focus stays in the search box.
  useLayoutEffect(() => {
    const { row, top = 0 } = clicked.current ?? {}
    clicked.current = undefined
    if (!row?.isConnected) return
    scrollRowTo(row, top)
    const next = open ? findElement('[data-statement]') : row.querySelector('button')
    next?.focus({ preventScroll: true })
  }, [open])

  // A payment may remove the open row from the list, and the focused element with it.
  const wasShown = useRef(isShown)
  useLayoutEffect(() => {
    if (wasShown.current && open && !isShown && document.activeElement === document.body) focusSearch()
    wasShown.current = isShown
  })

  // If the user presses Enter before the search result arrives, wait for it.
  useLayoutEffect(() => {
    if (!enterPressed || !rowsMatchSearch) return
    setEnterPressed(false)
    if (document.activeElement !== search.current) return
    const first = findElement(ROW_BUTTON)
    first?.focus()
    if (keys.length === 1 && !isShown) first?.click()
  })

  function onClickCapture({ target }: MouseEvent) {
    const row = (target as Element).closest<HTMLElement>('tr[tabindex]')
    clicked.current = row ? { row, top: row.getBoundingClientRect().top } : undefined
  }

  function onKeyDown(event: KeyboardEvent) {
    const target = event.target as Element
    if (target === search.current) return setEnterPressed(event.key === 'Enter')
    if (event.key !== 'Escape' || event.defaultPrevented) return
    if (target.closest('.table-detail')) findElement('[data-open]')?.click()
    else if (target.matches(ROW_BUTTON)) focusSearch()
    else return
    // Otherwise the same Escape would also clear the search box, or close the panel that contains the widget.
    event.preventDefault()
  }

  return { search, keyboard: { ref: box, onClickCapture, onKeyDown } }
}
