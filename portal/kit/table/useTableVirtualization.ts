import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { runAfterNextPaint } from '#base/runAfterNextPaint.ts'
import { createStore } from '#base/store.ts'

const VIRTUALIZE_ABOVE_LINES = 200
const USUAL_LINE_HEIGHT = 38

/** Whether the page is being printed. All rows must then be rendered, because nobody can scroll on paper. */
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

/**
 * Whether a list is so long that only some of its lines are rendered. Always false while printing, because nobody can
 * scroll on paper.
 */
export const useIsLongList = (lines: number, longFrom = VIRTUALIZE_ABOVE_LINES) => !useIsPrinting() && lines > longFrom

/**
 * Whether the user is copying a selection with rows that are not rendered. The table must then render them, or they
 * would be missing in the copy.
 */
function useIsCopyingUnrenderedRows(table: RefObject<HTMLTableElement | null>): boolean {
  const [copying, setCopying] = useState(false)
  useEffect(() => {
    function renderSelectedRows() {
      const gaps = [...(table.current?.querySelectorAll('.table-gap') ?? [])]
      if (!gaps.some((gap) => getSelection()?.containsNode(gap, true))) return
      // Render the rows at once, because the browser reads the selection right after this event.
      flushSync(() => setCopying(true))
      setTimeout(() => setCopying(false))
    }
    document.addEventListener('copy', renderSelectedRows)
    return () => document.removeEventListener('copy', renderSelectedRows)
  }, [table])
  return copying
}

/**
 * Returns whether a table is so long that only the rows near the viewport are rendered. Then also fixes the widths of
 * the columns, which would otherwise change while the user scrolls. `layout` must change whenever heights or widths may
 * change.
 */
export function useTableVirtualization(lines: number, layout: string, longFrom?: number) {
  const table = useRef<HTMLTableElement>(null)
  // Use a store, so that only the placeholders re-render when the height has been measured.
  const [lineHeight] = useState(() => createStore(USUAL_LINE_HEIGHT))
  const copying = useIsCopyingUnrenderedRows(table)
  const isLong = useIsLongList(lines, longFrom) && !copying

  useLayoutEffect(() => {
    if (!isLong) return
    const headers = [...(table.current?.rows[0]?.cells ?? [])]
    // Measure after the first paint. Fixing the widths changes nothing that the user can see yet.
    const cancelMeasuring = runAfterNextPaint(() => {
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
