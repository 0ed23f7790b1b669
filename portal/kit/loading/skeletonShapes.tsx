/*
 * Supplies the gray shapes from which loading placeholders are composed. `Skeleton` is the outer
 * frame: it carries the announced label, the pulse and the container whose width the shapes' `@`
 * classes query. Inside it, cards, pill rows, charts and tables are all assembled from
 * `SkeletonBlock`, with `repeat` producing the copies. Sizes come from fixed lists, so a
 * placeholder looks the same on every render.
 */
import { type CSSProperties, Fragment, type ReactNode } from 'react'
import { clamp } from '#base/values.ts'
import { classNames } from '#core/ui/classNames.ts'

type Styled = { className?: string; children?: ReactNode }

/**
 * Sets the keys, so callers need none. The index is enough as a key because the copies are never
 * reordered.
 */
export const repeat = (count: number, render: (index: number) => ReactNode) =>
  Array.from({ length: count }, (_, index) => <Fragment key={index}>{render(index)}</Fragment>)

/**
 * Announces `label` to screen readers and lets the shapes inside pulse. The layout of the shapes depends on the width
 * of this element, not of the window.
 */
export function Skeleton({ label, className, children }: Styled & { label: string }) {
  // The label stays outside the `aria-hidden` part, or it would not be announced. The container is
  // the outer element because an element cannot query its own width, so `className` on the inner
  // one may use `@` classes too.
  return (
    <div role="status" data-skeleton="" className="@container relative w-full">
      <span className="sr-only">{label}</span>
      <div aria-hidden="true" className={classNames('animate-pulse', className)}>
        {children}
      </div>
    </div>
  )
}

/** A gray shape. By default, it looks like a line of text. `className` can change that. */
export function SkeletonBlock({ className, style }: { className?: string; style?: CSSProperties }) {
  return <div className={classNames('h-3 max-w-full rounded-md bg-ink/7', className)} style={style} />
}

export function SkeletonCard({ className, children }: Styled) {
  return <div className={classNames('min-w-0 rounded-card border bg-surface p-4', className)}>{children}</div>
}

export function PillRow({ count, search }: { count: number; search?: boolean }) {
  return (
    <div className="flex gap-2">
      {repeat(count, () => (
        <SkeletonBlock className="h-7.5 w-22 rounded-full" />
      ))}
      {search && <SkeletonBlock className="ml-auto h-7.5 w-52 rounded-compact" />}
    </div>
  )
}

/**
 * Four cards go from one column to two and then four. Three cards go straight from one to three,
 * which avoids a row with a gap.
 */
export function FigureCards({ count }: { count: 3 | 4 }) {
  return (
    <div className={`grid gap-3.5 ${count === 4 ? '@3xl:grid-cols-4 @md:grid-cols-2' : '@lg:grid-cols-3'}`}>
      {repeat(count, () => (
        <SkeletonCard>
          <div className="flex items-center justify-between gap-3">
            <SkeletonBlock className="w-24" />
            <SkeletonBlock className="size-6 rounded-compact" />
          </div>
          <SkeletonBlock className="mt-2 h-6 w-36" />
          <SkeletonBlock className="mt-2.5 h-2.5 w-20" />
        </SkeletonCard>
      ))}
    </div>
  )
}

/**
 * Bar heights in per cent of the plot area. The length of the list is also the number of bars.
 */
const CHART_HEIGHTS = [54, 78, 42, 92, 65, 100, 72, 48]

/** `className` must set a height. */
export function ChartShape({ className = 'h-37.5' }) {
  return (
    <div className={classNames('flex flex-col', className)}>
      <div className="flex min-h-0 flex-1 items-end gap-[4%] border-b">
        {repeat(CHART_HEIGHTS.length, (bar) => (
          <SkeletonBlock className="flex-1 rounded-b-none" style={{ height: `${CHART_HEIGHTS[bar]}%` }} />
        ))}
      </div>
      <div className="mt-2.5 flex justify-between gap-2">
        {repeat(6, () => (
          <SkeletonBlock className="h-2 w-8" />
        ))}
      </div>
    </div>
  )
}

const CELL_WIDTHS_REM = [9, 6, 5, 4, 6, 7]

/**
 * Varies the widths so that the cells look like real text. The first column alternates between
 * 11rem and 8rem. Other columns shift by one entry per row: row 1, column 2 takes entry 3, which
 * is 4rem.
 */
function placeholderCellWidth(row: number, column: number): string {
  if (column === 0) return row % 2 ? '8rem' : '11rem'
  return `${CELL_WIDTHS_REM[(column + row) % CELL_WIDTHS_REM.length]}rem`
}

export type TableShapeProps = { rows?: number; cols?: number; compact?: boolean; className?: string }

export function TableShape({ rows = 6, cols = 5, compact = false, className }: TableShapeProps) {
  // At least two columns, because `repeat(0, …)` below would be invalid CSS and the browser would
  // drop the whole template.
  const columns = clamp(cols, 2, 8)
  const line = 'grid items-center gap-4 px-4 *:last:justify-self-end'
  // The header and each row are separate grids. They line up because they share this template,
  // whose tracks ignore the content's width.
  const grid = { gridTemplateColumns: `minmax(0, 1.6fr) repeat(${columns - 1}, minmax(0, 1fr))` }
  return (
    <div className={classNames('overflow-hidden rounded-xl border bg-surface', className)}>
      <div className={`${line} h-8.5 bg-soft/60`} style={grid}>
        {repeat(columns, (column) => (
          <SkeletonBlock className={column ? 'h-2 w-14' : 'h-2 w-24'} />
        ))}
      </div>
      {repeat(Math.max(1, rows), (row) => (
        <div className={`${line} border-t odd:bg-soft/35 ${compact ? 'h-7.5' : 'h-9.5'}`} style={grid}>
          {repeat(columns, (column) => (
            <SkeletonBlock className={compact ? 'h-2.5' : 'h-3'} style={{ width: placeholderCellWidth(row, column) }} />
          ))}
        </div>
      ))}
    </div>
  )
}
