/*
 * Renders one movement as a table row: a checkbox cell, a cell for each visible column and an
 * empty cell at the end. Click, double-click and key events go to the shared `gestures` object
 * together with the movement, so the row holds no selection state and sees the outcome only
 * through `selected`. The column cells are a separate memoized component that receives neither
 * `selected` nor `isTabStop`. A change of selection or focus therefore re-renders the row, but not
 * its column cells.
 */
import { memo, useRef } from 'react'
import type { ReconciliationMovement } from '#core/api/bankAccountingRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { type SideLabels, worktableRowKey } from '../movements.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { cellText, columnLabels, isMoneyColumn, type WorktableColumn } from './columns.ts'
import type { RowGestures } from './rowGestures.ts'

/**
 * The keys are the values of `row.estado`. `as const` keeps the tones as literals, which would
 * otherwise widen to `string`.
 */
const STATE_TONES = { pendiente: 'neutral', propuesto: 'warn', confirmado: 'ok' } as const

/**
 * Returns whether this is the credit column of a debit, or the debit column of a credit. On a phone, such an empty cell
 * is hidden.
 */
const isEmptyAmountCell = ({ importe_centavos }: ReconciliationMovement, column: WorktableColumn) =>
  column === (importe_centavos < 0 ? 'credito' : 'debito')

type CellsProps = {
  row: ReconciliationMovement
  columns: WorktableColumn[]
  labels: SideLabels
  /** Opens the movement's group. Undefined if groups cannot be opened here. */
  openGroup?: RowGestures['openGroup']
}

const Cells = memo(function Cells({ row, columns, labels, openGroup }: CellsProps) {
  const t = useReconciliationTexts()

  function renderContent(column: WorktableColumn, text: string) {
    if (column === 'origen') {
      return (
        <Pill tone={row.lado === 'banco' ? 'accent' : 'warn'} className="max-w-full align-middle">
          <span className="@max-md:hidden size-1.5 shrink-0 rounded-full bg-current" />
          <span className="truncate">{text}</span>
        </Pill>
      )
    }
    if (column === 'concepto') return <span className="worktable-text">{text}</span>
    if (column !== 'estado') return text
    const chip = (
      <Pill tone={STATE_TONES[row.estado]} className="in-[button:hover]:underline align-middle">
        {text}
      </Pill>
    )
    // Without a group or a handler there is nothing to open, so the state stays a plain pill. The
    // button need not stop its click from bubbling, because the row's click handlers ignore events
    // that start inside a button.
    if (!row.grupo || !openGroup) return chip
    return (
      <button type="button" tabIndex={-1} onClick={() => openGroup(row)} className="rounded-full">
        {chip}
      </button>
    )
  }

  // The column names serve as React keys, so `columns` must not contain duplicates.
  return columns.map((column) => {
    const text = cellText(row, column, labels, t)
    return (
      <td
        key={column}
        title={text}
        data-column={column}
        data-money={isMoneyColumn(column) ? columnLabels(t)[column] : undefined}
        data-other-side={isEmptyAmountCell(row, column) || undefined}
      >
        {renderContent(column, text)}
      </td>
    )
  })
})

type Props = CellsProps & {
  selected: boolean
  blocked: boolean
  /**
   * Whether the Tab key stops at this row. Its checkbox and button are not tab stops, because Space and Enter do the
   * same.
   */
  isTabStop: boolean
  /**
   * Must stay the same object between renders, or `memo` cannot skip any row.
   */
  gestures: RowGestures
  /**
   * Also called when a control inside the row gets the focus, because focus events bubble in
   * React.
   */
  onFocus: (key: string) => void
}

export const WorktableRow = memo(function WorktableRow({
  selected,
  blocked,
  isTabStop,
  gestures,
  onFocus,
  ...cells
}: Props) {
  const t = useReconciliationTexts()
  const line = useRef<HTMLTableRowElement>(null)
  const { row } = cells
  return (
    <tr
      ref={line}
      tabIndex={isTabStop ? 0 : -1}
      aria-selected={selected}
      data-state={row.estado}
      onFocus={() => onFocus(worktableRowKey(row))}
      onClick={(event) => gestures.click(event, row)}
      onDoubleClick={(event) => gestures.doubleClick(event, row)}
      onKeyDown={(event) => gestures.keyDown(event, row)}
    >
      <td className="worktable-tick">
        <Checkbox
          aria-label={`${t.pair('Seleccionar movimiento', 'Select transaction')}: ${formatDate(row.fecha)} · ${row.concepto}`}
          tabIndex={-1}
          checked={selected}
          disabled={blocked}
          onChange={() => {
            // Toggling also makes this row the start of a later Shift range. The focus then moves
            // from the checkbox to the row, because `keyDown` ignores events that come from an
            // element inside the row, and the arrow keys would not work from the checkbox.
            gestures.toggle(row)
            line.current?.focus({ preventScroll: true })
          }}
        />
      </td>
      <Cells {...cells} />
      <td aria-hidden="true" className="worktable-rest" />
    </tr>
  )
})
