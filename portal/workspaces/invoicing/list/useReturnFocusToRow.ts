import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { InvoiceListRow } from './listRows.ts'

/**
 * When the user returns from an invoice to the list, returns the focus to the row of that invoice. `openedKey` is the
 * key of the row. `isLaidOut` is true once it is decided whether the rows are shown as a table or as cards.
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
