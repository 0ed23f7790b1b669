import { type ReactNode, useState } from 'react'
import { type Store, useStore } from '#base/store.ts'
import { useNearViewport } from '../lists/useNearViewport.ts'

/** A block is laid out and painted in one frame of the scrolling. */
const BLOCK_LINES = 12
const PARTS = 8
const MAX_GROUP_LINES = PARTS ** 2 * BLOCK_LINES

type Props = {
  /** The lines from `start` up to `end`, which is left out. */
  start: number
  end: number
  /** A long table draws only its first blocks and those near the eye, whichever box or page scrolls it. */
  isLong: boolean
  lineHeight: Store<number>
  /** A line that stays drawn however far away, since something may be typed under it. */
  keepRendered?: number
  renderLines: (start: number, end: number) => ReactNode
}

function split(props: Props, size: number) {
  const starts = Array.from(
    { length: Math.ceil((props.end - props.start) / size) },
    (_, index) => props.start + index * size,
  )
  return starts.map((start) => {
    const part = { ...props, start, end: Math.min(start + size, props.end) }
    return size > BLOCK_LINES ? <BlockGroup key={start} {...part} size={size} /> : <Block key={start} {...part} />
  })
}

/**
 * Whether a run of lines is wanted now, and how high it was when last seen. The first always is: the columns take their
 * widths from it.
 */
function useIsNear({ start, end, isLong, keepRendered = -1 }: Props) {
  const { box, near, height } = useNearViewport<HTMLTableSectionElement>(!isLong || start === 0)
  return { body: box, near: near || (start <= keepRendered && keepRendered < end), height }
}

/** Without a cell, which would have the browser weigh the columns' widths once more for each gap. */
function Placeholder({ start, end, lineHeight, height }: Props & { height?: number }) {
  const estimate = useStore(lineHeight) * (end - start)
  return <tr className="table-gap" style={{ height: height || estimate }} />
}

function Block(props: Props) {
  const { body, near, height } = useIsNear(props)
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

/** One gap until the eye first comes near, then eight smaller ones: the browser lays out every gap with the table. */
function BlockGroup({ size, ...props }: Props & { size: number }) {
  const { body, near } = useIsNear(props)
  const [reached, setReached] = useState(near)
  if (near && !reached) setReached(true)
  if (reached) return split(props, size / PARTS)
  return (
    <tbody ref={body} aria-hidden>
      <Placeholder {...props} />
    </tbody>
  )
}

export const TableBody = (props: Omit<Props, 'start'>) => split({ ...props, start: 0 }, MAX_GROUP_LINES)
