/*
 * Renders a column's header cell with its sort button, filter button and resize handle, and moves
 * focus along the header. The three controls of one column are tab stops, and the arrow keys move
 * between the buttons of all columns. Focus in a cell is reported through `onFocus`, and the table
 * answers by making that column the tab stop. New widths go to `layout`, and sort and filter
 * changes go to `onStateChange`.
 */
import { type CSSProperties, type KeyboardEvent, memo, useRef } from 'react'
import { ChevronDownIcon, ChevronUpDownIcon, ChevronUpIcon } from '#locale/brivokUiIcons.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { ColumnFilter, type FilterProps } from './ColumnFilter.tsx'
import { columnLabels, isMoneyColumn, WORKTABLE_DEFAULT_WIDTHS, type WorktableColumn } from './columns.ts'
import { type LayoutActions, WIDTH } from './worktablePrefs.ts'
import { cycleColumnSort, isColumnFiltered } from './worktableState.ts'

/**
 * The keys `asc` and `desc` must match the values of `orden.direccion`, and `spoken` must be a
 * valid value of `aria-sort`.
 */
const SORTS = {
  asc: { spoken: 'ascending', Icon: ChevronUpIcon },
  desc: { spoken: 'descending', Icon: ChevronDownIcon },
  none: { spoken: 'none', Icon: ChevronUpDownIcon },
} as const

type HandleProps = {
  label: string
  /**
   * The stored width, which is announced to screen readers. The displayed one may be smaller.
   */
  width: number
  defaultWidth: number
  tabIndex: number
  /**
   * Receives the width as computed from the key or the drag, which may lie outside the range from
   * `WIDTH.min` to `WIDTH.max`.
   */
  onWidth: (width: number) => void
}

function ResizeHandle({ label, width, defaultWidth, tabIndex, onWidth }: HandleProps) {
  // The pointer position and the column width at the start of a drag, or undefined if there is
  // none. Without it, a pointer that merely passes over the handle would resize the column.
  const drag = useRef<{ x: number; width: number }>(undefined)
  /** Returns the displayed width. In a narrow table, a column is narrower than its stored width. */
  const displayedWidth = (handle: Element) => (handle.parentElement as HTMLElement).offsetWidth

  function resizeByKey(event: KeyboardEvent<HTMLElement>) {
    const now = displayedWidth(event.currentTarget)
    // The step starts from the displayed width. If a column stored as 300 is displayed at 220,
    // starting from 300 would make ArrowLeft jump.
    const next = { ArrowLeft: now - WIDTH.step, ArrowRight: now + WIDTH.step, Home: defaultWidth }[event.key]
    if (next === undefined) return
    // Keeps the browser from also scrolling the table with the same key.
    event.preventDefault()
    onWidth(next)
  }

  return (
    <hr
      tabIndex={tabIndex}
      aria-label={label}
      aria-orientation="vertical"
      aria-valuenow={width}
      aria-valuemin={WIDTH.min}
      aria-valuemax={WIDTH.max}
      onKeyDown={resizeByKey}
      onPointerDown={({ currentTarget, pointerId, clientX }) => {
        // Each move is measured from this start, not from the previous move. A drag from x 500 to
        // 530 on a column of 180 gives 210, however many moves lie between.
        drag.current = { x: clientX, width: displayedWidth(currentTarget) }
        // With capture, moves still arrive here after the pointer leaves the narrow handle.
        // Releasing it ends the capture and so the drag.
        currentTarget.setPointerCapture(pointerId)
      }}
      onPointerMove={({ clientX }) => drag.current && onWidth(drag.current.width + clientX - drag.current.x)}
      onLostPointerCapture={() => {
        drag.current = undefined
      }}
      className="worktable-handle"
    />
  )
}

type Props = FilterProps & {
  width: number
  /** The displayed width, as a CSS length. It is smaller than `width` if the table would not fit otherwise. */
  fitting: string
  layout: LayoutActions
  isTabStop: boolean
  onFocus: (column: WorktableColumn) => void
}

/** Moves focus between the buttons of the header with the arrow keys. Only one column is a tab stop. */
export function moveFocusInHeader(event: KeyboardEvent<HTMLElement>) {
  // The list follows the document order, so each column gives its sort button and then its filter
  // button. Resize handles are not buttons and are reached with Tab.
  const buttons = [...event.currentTarget.querySelectorAll('button')]
  const index = buttons.indexOf(event.target as HTMLButtonElement)
  // Ignore key presses in an open filter, which also reach this handler.
  if (index < 0) return
  const next = { ArrowLeft: index - 1, ArrowRight: index + 1, Home: 0, End: buttons.length - 1 }[event.key]
  if (next === undefined) return
  event.preventDefault()
  // Focus does not wrap around. ArrowLeft on the first button gives -1, where there is no button,
  // so focus stays.
  buttons[next]?.focus()
}

export const ColumnHeader = memo(function ColumnHeader(props: Props) {
  const { width, fitting, layout, isTabStop, onFocus, ...filter } = props
  const t = useReconciliationTexts()
  const { column, state, onStateChange } = filter
  const name = columnLabels(t)[column]
  // A control with -1 is skipped by Tab but can still take focus from the arrow keys or a click.
  const tabIndex = isTabStop ? 0 : -1
  // `orden` names a single column, so the others get `none`, as do all columns if it is null.
  const { spoken, Icon } = SORTS[state.orden?.campo === column ? state.orden.direccion : 'none']
  // `|| undefined` leaves the data attributes out. React would write false as the text "false",
  // and the styles that test for the attribute's presence would still apply. Focus events bubble
  // in React, so one handler on the cell covers its controls.
  return (
    <th
      scope="col"
      aria-label={name}
      aria-sort={spoken}
      data-money={isMoneyColumn(column) || undefined}
      data-filtered={isColumnFiltered(state, column) || undefined}
      style={{ '--width': fitting } as CSSProperties}
      onFocus={() => onFocus(column)}
    >
      <div className="flex in-data-money:flex-row-reverse items-center gap-0.5">
        <button
          type="button"
          tabIndex={tabIndex}
          title={`${t.pair('Ordenar por', 'Sort by')} ${name}`}
          onClick={() => onStateChange(cycleColumnSort(state, column))}
          className="flex h-6 min-w-0 in-data-money:flex-row-reverse items-center gap-0.5 rounded-md hover:text-ink not-in-aria-[sort=none]:text-ink"
        >
          <span className="truncate">{name}</span>
          <Icon className="size-3" />
        </button>
        <ColumnFilter {...filter} tabIndex={tabIndex} />
      </div>
      <ResizeHandle
        label={`${t.pair('Ancho de', 'Width of')} ${name}`}
        width={width}
        tabIndex={tabIndex}
        defaultWidth={WORKTABLE_DEFAULT_WIDTHS[column]}
        onWidth={(next) => layout.setWidth(column, next)}
      />
    </th>
  )
})
