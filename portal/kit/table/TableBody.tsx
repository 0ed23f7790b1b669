import { type ReactNode, useState } from 'react'
import { type Store, useStore } from '#base/store.ts'
import { useNearViewport } from '../lists/useNearViewport.ts'

/** The number of lines that are rendered together. With more lines, scrolling would not be smooth. */
const BLOCK_LINES = 12
const PARTS_OF_GROUP = 8
const MAX_GROUP_LINES = PARTS_OF_GROUP ** 2 * BLOCK_LINES

type Props = {
  /** The lines from `start` up to, but not including, `end`. */
  start: number
  end: number
  /** If true, only the first lines and the lines near the viewport are rendered. */
  isLong: boolean
  lineHeight: Store<number>
  /** The index of a line that is always rendered, because its details may contain typed text. */
  keepRendered?: number
  renderLines: (start: number, end: number) => ReactNode
}

function renderLineBlocks(props: Props, size: number) {
  const starts = Array.from(
    { length: Math.ceil((props.end - props.start) / size) },
    (_, index) => props.start + index * size,
  )
  return starts.map((start) => {
    const part = { ...props, start, end: Math.min(start + size, props.end) }
    return size > BLOCK_LINES ? (
      <LineBlockGroup key={start} {...part} size={size} />
    ) : (
      <LineBlock key={start} {...part} />
    )
  })
}

/**
 * Returns whether these lines must be rendered now, and their height when they were last rendered. The first lines are
 * always rendered, because they set the widths of the columns.
 */
function useIsNearViewport({ start, end, isLong, keepRendered = -1 }: Props) {
  const { box, near, height } = useNearViewport<HTMLTableSectionElement>(!isLong || start === 0)
  return { body: box, near: near || (start <= keepRendered && keepRendered < end), height }
}

/**
 * Fills the space of lines that are not rendered. Contains no cells, because the browser would use them to compute the
 * widths of the columns.
 */
function Placeholder({ start, end, lineHeight, height }: Props & { height?: number }) {
  const estimate = useStore(lineHeight) * (end - start)
  return <tr className="table-gap" style={{ height: height || estimate }} />
}

function LineBlock(props: Props) {
  const { body, near, height } = useIsNearViewport(props)
  const [focused, setFocused] = useState(false)
  const isRendered = near || focused
  return (
    <tbody
      ref={body}
      aria-hidden={!isRendered || undefined}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
    >
      {isRendered ? props.renderLines(props.start, props.end) : <Placeholder {...props} height={height} />}
    </tbody>
  )
}

/**
 * A single placeholder for many blocks of lines. When it comes near the viewport, eight smaller placeholders replace
 * it. This keeps their number low, because each placeholder slows down the layout of the table.
 */
function LineBlockGroup({ size, ...props }: Props & { size: number }) {
  const { body, near } = useIsNearViewport(props)
  const [reached, setReached] = useState(near)
  if (near && !reached) setReached(true)
  if (reached) return renderLineBlocks(props, size / PARTS_OF_GROUP)
  return (
    <tbody ref={body} aria-hidden>
      <Placeholder {...props} />
    </tbody>
  )
}

export const TableBody = (props: Omit<Props, 'start'>) => renderLineBlocks({ ...props, start: 0 }, MAX_GROUP_LINES)
