import { type CSSProperties, type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react'
import type { WorktableState } from '#core/api/bankAccountingRecords.ts'
import { Checkbox } from '#kit/fields/Checkbox.tsx'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { TopProgressBar } from '#kit/loading/TopProgressBar.tsx'
import {
  addMovements,
  movementKeys,
  removeMovements,
  type SideLabels,
  sharedCurrency,
  worktableRowKey,
} from '../movements.ts'
import { formatCount, movementCountText, selectedCountText, useReconciliationTexts } from '../useReconciliationTexts.ts'
import { ColumnHeader, moveFocusInHeader } from './ColumnHeader.tsx'
import type { WorktableColumn } from './columns.ts'
import { createRowSelectionHandlers, type SelectableTable } from './rowGestures.ts'
import { WorktableRow } from './WorktableRow.tsx'
import { WorktableTools } from './WorktableTools.tsx'
import { computeFittingWidths, useWorktablePrefs } from './worktablePrefs.ts'
import './worktable.css'

const CHECKBOX_WIDTH = 44

/** The selector of the only row that the Tab key reaches. */
export const TAB_STOP = '.worktable tbody [tabindex="0"]'

/** The key of the last focused row, and the keys of all rows of the page at that time. */
type FocusedRow = { key: string; pageKeys: string[] }

/** Returns the key of the last focused row or, if that row was removed, of the row that replaces it. */
function focusableRowKey(keys: string[], { key, pageKeys }: FocusedRow) {
  const index = pageKeys.indexOf(key)
  return (
    [...pageKeys.slice(index), ...pageKeys.slice(0, index).reverse()].find((near) => keys.includes(near)) ?? keys[0]
  )
}

/** `rows` is one page in the server's order. `selected` may include movements of other pages. */
export type WorktableProps = Omit<SelectableTable, 'blocked'> & {
  labels: SideLabels
  disabled: boolean
  loading: boolean
  state: WorktableState
  onStateChange: (state: WorktableState) => void
  /** The storage key for the column settings. Its last part, after a colon, is the name of the view. */
  preferenceKey: string
  /** The number of movements on all pages. */
  total: number
  page?: number
  values?: WorktableState['valores']
  /** An error message that replaces the rows and their counts. */
  failure?: ReactNode
}

function NoRows({ loading }: { loading: boolean }) {
  const t = useReconciliationTexts()
  if (loading) return <EmptyState>{t.pair('Cargando movimientos…', 'Loading transactions…')}</EmptyState>
  return (
    <EmptyState>
      <p className="font-semibold text-ink">
        {t.pair('No hay movimientos para estos filtros', 'No transactions match these filters')}
      </p>
      {t.pair(
        'Probá cambiar el período, el origen o los filtros de las columnas.',
        'Try another period, source or column filter.',
      )}
    </EmptyState>
  )
}

function Worktable(props: WorktableProps) {
  const { rows, selected, onChange, labels, loading, state, onStateChange, total, page, failure } = props
  const t = useReconciliationTexts()
  const { prefs, layout } = useWorktablePrefs(props.preferenceKey)
  const { columns } = prefs
  const fitting = computeFittingWidths(prefs, CHECKBOX_WIDTH)
  const blocked = props.disabled || loading
  const table = useRef<HTMLTableElement>(null)
  const latest = useRef({ ...props, blocked })
  const [gestures] = useState(() => createRowSelectionHandlers(() => latest.current))
  const [focused, setFocused] = useState<FocusedRow>({ key: '', pageKeys: [] })
  const rememberFocusedRow = useCallback(
    (key: string) => setFocused({ key, pageKeys: latest.current.rows.map(worktableRowKey) }),
    [],
  )
  const focusedElement = useRef<Element>(null)
  const [focusedColumn, setFocusedColumn] = useState<WorktableColumn>()

  useLayoutEffect(() => {
    latest.current = { ...props, blocked }
  })
  // Scroll to the top if the filters or the page change, but not if the same page is refreshed.
  useLayoutEffect(() => void table.current?.parentElement?.scrollTo({ top: 0 }), [state, page])

  // A row that is reconciled disappears from the pending movements. If it had keyboard focus, focus the row that
  // replaces it.
  useLayoutEffect(() => {
    if (focusedElement.current?.isConnected !== false || document.activeElement !== document.body) return
    table.current?.querySelector<HTMLElement>(TAB_STOP)?.focus({ preventScroll: true })
  })

  // Compute keys only for selected rows whose id is on this page, since a thousand rows of other pages may be selected.
  const ids = new Set(rows.map(({ id }) => id))
  const chosen = movementKeys(selected.filter(({ id }) => ids.has(id)))
  const keys = rows.map(worktableRowKey)
  const chosenHere = keys.filter((key) => chosen.has(key)).length
  const allChosen = rows.length > 0 && chosenHere === rows.length
  const rowTabStop = focusableRowKey(keys, focused)
  const headerTabStop = columns.find((column) => column === focusedColumn) ?? columns[0]
  const filter = { state, onStateChange, labels, currency: sharedCurrency(rows) }
  const found = failure ? '' : movementCountText(total, t)

  return (
    <>
      <WorktableTools
        state={state}
        onStateChange={onStateChange}
        prefs={prefs}
        layout={layout}
        status={loading ? t.pair('Actualizando…', 'Updating…') : found}
      />
      <div className="worktable-frame">
        <TopProgressBar active={loading} className="absolute inset-x-0 top-0 z-10" />
        <section
          ref={shadeScrollEdges}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users must be able to scroll it
          tabIndex={0}
          aria-label={t.pair('Tabla de movimientos', 'Transactions table')}
          aria-busy={loading}
          className="worktable-box"
        >
          <table
            ref={table}
            className="worktable"
            style={{ '--width': fitting.table, fontSize: prefs.font } as CSSProperties}
          >
            <caption className="sr-only">
              {t.pair(
                'Movimientos bancarios y contables. Filtros y orden sobre todos los registros.',
                'Bank and accounting transactions. Filters and sorting apply to all records.',
              )}
            </caption>
            <thead onKeyDown={moveFocusInHeader}>
              <tr>
                <th
                  scope="col"
                  className="worktable-tick"
                  style={{ '--width': `${CHECKBOX_WIDTH}px` } as CSSProperties}
                >
                  <Checkbox
                    aria-label={t.pair('Seleccionar todos los movimientos cargados', 'Select all loaded transactions')}
                    checked={allChosen}
                    mixed={chosenHere > 0 && !allChosen}
                    disabled={blocked || !rows.length}
                    onChange={() =>
                      onChange(allChosen ? removeMovements(selected, rows) : addMovements(selected, rows))
                    }
                  />
                </th>
                {columns.map((column) => (
                  <ColumnHeader
                    key={column}
                    {...filter}
                    column={column}
                    offered={props.values?.[column]}
                    width={prefs.widths[column]}
                    fitting={fitting.column(column)}
                    layout={layout}
                    isTabStop={column === headerTabStop}
                    onFocus={setFocusedColumn}
                  />
                ))}
                <td aria-hidden="true" className="worktable-rest" />
              </tr>
            </thead>
            <tbody
              onFocus={({ target }) => {
                focusedElement.current = target
              }}
              onBlur={() => {
                focusedElement.current = null
              }}
            >
              {rows.map((row) => {
                const key = worktableRowKey(row)
                return (
                  <WorktableRow
                    key={key}
                    row={row}
                    columns={columns}
                    labels={labels}
                    blocked={blocked}
                    gestures={gestures}
                    selected={chosen.has(key)}
                    isTabStop={key === rowTabStop}
                    openGroup={props.onOpenGroup && gestures.openGroup}
                    onFocus={rememberFocusedRow}
                  />
                )
              })}
            </tbody>
          </table>
          {!rows.length && <div className="sticky left-0 pt-8">{failure || <NoRows loading={loading} />}</div>}
          {/* As high as the panel that covers the last rows. Padding would make the browser lay out all rows again. */}
          <div className="worktable-end" />
        </section>
        <div className="figures flex flex-wrap justify-between gap-x-3 border-line border-t px-3 py-1.5 text-caption text-muted">
          <span aria-busy={loading} className="worktable-sums">
            {!failure &&
              `${formatCount(rows.length, t)} ${t.pair('cargados', 'loaded')} · ${formatCount(total, t)} ${t.pair('encontrados', 'found')}`}
          </span>
          <span>{selectedCountText(selected.length, t)}</span>
        </div>
      </div>
    </>
  )
}

/**
 * Renders one page of movements and reports changes of filters, sort and selection. Searching, filtering and sorting
 * are done by the server.
 */
export const BankWorktable = (props: WorktableProps) => <Worktable key={props.preferenceKey} {...props} />
