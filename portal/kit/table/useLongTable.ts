import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { afterNextPaint } from '#base/afterNextPaint.ts'
import { createStore } from '#base/store.ts'

const LONG_FROM_LINES = 200
const USUAL_LINE_HEIGHT = 38

/** Whether the page is being printed. Then every row must be rendered, because paper does not scroll. */
export function useIsPrinting(): boolean {
  const [printing, setPrinting] = useState(false)
  useEffect(() => {
    const listening = new AbortController()
    window.addEventListener('beforeprint', () => flushSync(() => setPrinting(true)), { signal: listening.signal })
    window.addEventListener('afterprint', () => setPrinting(false), { signal: listening.signal })
    return () => listening.abort()
  }, [])
  return printing
}

/** Whether a list with so many lines renders only those near the viewport. */
export const useIsLongList = (lines: number, longFrom = LONG_FROM_LINES) => !useIsPrinting() && lines > longFrom

/** Whether the user is copying rows that are not rendered. They would be missing from the copy. */
function useIsCopyingUnrenderedRows(table: RefObject<HTMLTableElement | null>): boolean {
  const [copying, setCopying] = useState(false)
  useEffect(() => {
    function renderSelectedRows() {
      const gaps = [...(table.current?.querySelectorAll('.table-gap') ?? [])]
      if (!gaps.some((gap) => getSelection()?.containsNode(gap, true))) return
      // The browser reads the selection after this event.
      flushSync(() => setCopying(true))
      setTimeout(() => setCopying(false))
    }
    document.addEventListener('copy', renderSelectedRows)
    return () => document.removeEventListener('copy', renderSelectedRows)
  }, [table])
  return copying
}

/**
 * Returns whether a table renders only the rows near the viewport. If so, its first rows set the height of the rows
 * that are not rendered yet, and the widths of the columns, which would otherwise change while the user scrolls.
 * `layout` must change with everything that affects heights or widths.
 */
export function useLongTable(lines: number, layout: string, longFrom?: number) {
  const table = useRef<HTMLTableElement>(null)
  // A store, so that only the placeholders re-render once the height is measured.
  const [lineHeight] = useState(() => createStore(USUAL_LINE_HEIGHT))
  const copying = useIsCopyingUnrenderedRows(table)
  const isLong = useIsLongList(lines, longFrom) && !copying

  useLayoutEffect(() => {
    if (!isLong) return
    const headers = [...(table.current?.rows[0]?.cells ?? [])]
    // Setting the widths changes nothing visible yet, so the first paint need not wait for it.
    const cancelMeasuring = afterNextPaint(() => {
      const element = table.current
      const first = element?.tBodies[0]
      if (!element || !first?.offsetHeight) return
      const widths = headers.map((cell) => `${(cell.offsetWidth / element.offsetWidth) * 100}%`)
      lineHeight.set(first.offsetHeight / first.rows.length)
      for (const [index, cell] of headers.entries()) cell.style.width = widths[index] ?? ''
    })
    return () => {
      cancelMeasuring()
      for (const cell of headers) cell.style.width = ''
    }
  }, [isLong, layout])

  return { table, isLong, lineHeight }
}
