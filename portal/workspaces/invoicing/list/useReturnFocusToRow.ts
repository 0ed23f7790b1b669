import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { InvoiceListRow } from './listRows.ts'

/**
 * When the user returns to the list, focuses the row of the invoice that was open (`openedKey`). Waits until the list
 * is laid out as a table or as cards (`isLaidOut`).
 */
export function useReturnFocusToRow(
  rows: InvoiceListRow[],
  openedKey: RefObject<string | undefined>,
  isLaidOut: boolean,
) {
  const focusRow = useEffectEvent(() => {
    const index = rows.findIndex(({ key }) => key === openedKey.current)
    openedKey.current = undefined
    // Search only inside the focused element. If the user has returned by clicking the tab, the focus stays on the tab.
    document.activeElement
      ?.querySelector<HTMLElement>(`tr[aria-rowindex="${index + 2}"][tabindex], [aria-posinset="${index + 1}"] button`)
      ?.focus({ preventScroll: true })
  })
  useEffect(() => {
    if (isLaidOut && openedKey.current) focusRow()
  }, [isLaidOut, openedKey])
}
