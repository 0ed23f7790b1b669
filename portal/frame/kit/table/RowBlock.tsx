import { type ReactNode, useEffect, useRef, useState } from 'react'

type Listener = (report: IntersectionObserverEntry) => void

const listeners = new WeakMap<Element, Listener>()
let observer: IntersectionObserver | undefined

/** One observer for all: a table of ten thousand rows has hundreds of blocks. */
function watch(block: Element, listener: Listener) {
  observer ??= new IntersectionObserver(
    (reports) => {
      for (const report of reports) listeners.get(report.target)?.(report)
    },
    { scrollMargin: '600px 0px' },
  )
  listeners.set(block, listener)
  observer.observe(block)
  return () => observer?.unobserve(block)
}

type Props = {
  /** Drawn wherever it stands. */
  always: boolean
  lines: number
  columns: number
  children: () => ReactNode
}

/**
 * A run of rows that is drawn only near the eye, whichever box or page scrolls it; elsewhere an empty row holds its
 * height. It also stays while it has the focus.
 */
export function RowBlock({ always, lines, columns, children }: Props) {
  const block = useRef<HTMLTableSectionElement>(null)
  const measuredLine = useRef(0)
  const [near, setNear] = useState(always)
  const [focused, setFocused] = useState(false)
  const drawn = always || near || focused

  useEffect(() => {
    if (always || !block.current) return
    return watch(block.current, ({ isIntersecting, boundingClientRect }) => {
      if (drawn) measuredLine.current = boundingClientRect.height / lines
      setNear(isIntersecting)
    })
  }, [always, drawn, lines])

  const line = measuredLine.current ? `${measuredLine.current}px` : 'var(--line-height)'
  return (
    <tbody
      ref={block}
      aria-hidden={!drawn || undefined}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
    >
      {drawn ? (
        children()
      ) : (
        <tr className="table-gap">
          <td colSpan={columns} style={{ height: `calc(${lines} * ${line})` }} />
        </tr>
      )}
    </tbody>
  )
}
