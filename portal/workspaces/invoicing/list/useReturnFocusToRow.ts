import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { InvoiceListRow } from './listRows.ts'

/**
 * On the way back from an invoice, the row that opened it has the keyboard again. `opened` holds that row's key while the
 * list is away; `isLaidOut` says whether its rows stand in their final form, as a table or as cards.
 */
export function useReturnFocusToRow(
  rows: InvoiceListRow[],
  openedKey: RefObject<string | undefined>,
  isLaidOut: boolean,
) {
  const focusRow = useEffectEvent(() => {
    const index = rows.findIndex(({ key }) => key === openedKey.current)
    openedKey.current = undefined
    // Looked for only inside what has the focus: a click on the tab leaves it on the tab.
    document.activeElement
      ?.querySelector<HTMLElement>(`tr[aria-rowindex="${index + 2}"][tabindex], [aria-posinset="${index + 1}"] button`)
      ?.focus({ preventScroll: true })
  })
  useEffect(() => {
    if (isLaidOut && openedKey.current) focusRow()
  }, [isLaidOut, openedKey])
}
