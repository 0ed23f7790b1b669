import { type KeyboardEvent, type MouseEvent, useLayoutEffect, useRef, useState } from 'react'

const ROW_BUTTON = 'tbody > tr:not(.table-detail, .table-detail *) button[aria-expanded]'

/** A statement that closes further up would pull the row from under the pointer, and a payment puts it elsewhere. */
export function keepAt(row: HTMLElement, top: number) {
  const shift = () => Math.round(row.getBoundingClientRect().top - top)
  for (let box = row.parentElement; box && shift(); box = box.parentElement) box.scrollTop += shift()
}

type List = {
  open: string | undefined
  keys: string[]
  /** The rows are the answer to the text in the search box. */
  answersSearch: boolean
}

/** Leads the focus between the search, the rows and the open statement. Spread `keyboard` on a box round all three. */
export function useListFocus({ open, keys, answersSearch }: List) {
  const box = useRef<HTMLDivElement>(null)
  const search = useRef<HTMLInputElement>(null)
  const pressed = useRef<{ row: HTMLElement; top: number }>(undefined)
  const [entered, setEntered] = useState(false)
  const isShown = open !== undefined && keys.includes(open)

  const find = (selector: string) => box.current?.querySelector<HTMLElement>(selector)
  const toSearch = () => {
    search.current?.focus()
    search.current?.select()
  }

  // Only after a click: a row that comes back with a search must not take the focus from the typing.
  useLayoutEffect(() => {
    const { row, top = 0 } = pressed.current ?? {}
    pressed.current = undefined
    if (!row?.isConnected) return
    keepAt(row, top)
    const next = open ? find('[data-statement]') : row.querySelector('button')
    next?.focus({ preventScroll: true })
  }, [open])

  // A row that was paid may leave the list, and the focus with it.
  const wasShown = useRef(isShown)
  useLayoutEffect(() => {
    if (wasShown.current && open && !isShown && document.activeElement === document.body) toSearch()
    wasShown.current = isShown
  })

  // Enter may come before the answer does.
  useLayoutEffect(() => {
    if (!entered || !answersSearch) return
    setEntered(false)
    if (document.activeElement !== search.current) return
    const first = find(ROW_BUTTON)
    first?.focus()
    if (keys.length === 1 && !isShown) first?.click()
  })

  function onClickCapture({ target }: MouseEvent) {
    const row = (target as Element).closest<HTMLElement>('tr[tabindex]')
    pressed.current = row ? { row, top: row.getBoundingClientRect().top } : undefined
  }

  function onKeyDown(event: KeyboardEvent) {
    const target = event.target as Element
    if (target === search.current) return setEntered(event.key === 'Enter')
    if (event.key !== 'Escape' || event.defaultPrevented) return
    if (target.closest('.table-detail')) find('[data-open]')?.click()
    else if (target.matches(ROW_BUTTON)) toSearch()
    else return
    // Else the same key would go on to empty the search box, or to close what holds the widget.
    event.preventDefault()
  }

  return { search, keyboard: { ref: box, onClickCapture, onKeyDown } }
}
