import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { afterNextPaint } from '#base/afterNextPaint.ts'
import { createStore } from '#base/store.ts'

const LONG_FROM_LINES = 200
const USUAL_LINE_HEIGHT = 38

/** Paper has no scrolling: every row must be there. */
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

/** Whether a list of so many lines draws only those near the eye. */
export const useIsLong = (lines: number, longFrom = LONG_FROM_LINES) => !useIsPrinting() && lines > longFrom

/**
 * Tells whether a table draws only the rows near the eye. Its first rows then set the height of those not yet seen, and
 * the columns' widths, which would otherwise follow whatever scrolls by. `layout` stands for what changes either.
 */
export function useLongTable(lines: number, layout: string, longFrom?: number) {
  const table = useRef<HTMLTableElement>(null)
  // A store, so that only the gaps are drawn again once it is measured.
  const [lineHeight] = useState(() => createStore(USUAL_LINE_HEIGHT))
  const isLong = useIsLong(lines, longFrom)

  useLayoutEffect(() => {
    if (!isLong) return
    const headers = [...(table.current?.rows[0]?.cells ?? [])]
    // The widths change nothing yet in what is drawn, so the first picture does not wait for them.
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
