/*
 * Puts the invoice list together: toolbar, selection bar, table or cards, and the drawer for
 * vouchers from ARCA. Rows from the server are first deferred, then converted for display with a
 * cache, and then passed to the layout that fits the width. Search, state filter and selection
 * belong to `vouchers`, while the row shown in the drawer is kept here. Much of the code exists to
 * keep objects and functions identical between renders, because the memoized layouts depend on it.
 */
import { useCallback, useDeferredValue, useMemo, useState } from 'react'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { BillingRow, InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { Refreshing, ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { ArcaVoucherDrawer } from './ArcaVoucherDrawer.tsx'
import { InvoiceCards } from './InvoiceCards.tsx'
import { InvoiceTable } from './InvoiceTable.tsx'
import { ListToolbar } from './ListToolbar.tsx'
import { exportInvoiceListCsv, type InvoiceListRow, toInvoiceListRow } from './listRows.ts'
import { SelectionBar } from './SelectionBar.tsx'
import { useReturnFocusToRow } from './useReturnFocusToRow.ts'
import type { VoucherList } from './useVoucherList.ts'

/**
 * Compared with the width of the list itself, not of the window: cards up to and including 850px,
 * the table from there on.
 */
const MAX_CARDS_WIDTH_PX = 850

type Props = {
  setup: InvoicingSetup
  vouchers: VoucherList
  stateCounts?: InvoicingOverview['states']
  busy: boolean
  onSend: () => void
  onBulkCreditNotes?: () => void
  /**
   * Pass stable functions for `onOpen` and `onDuplicate`: new ones re-render all rows on every key typed into the
   * search.
   */
  onOpen: (id: string) => void
  onDuplicate?: (invoice: Invoice) => void
}

/** Converts the rows for display. Unchanged rows stay the same objects, so that React does not re-render them. */
function useInvoiceListRows(rows: BillingRow[], setup: InvoicingSetup) {
  // The converted rows depend on `setup`, so a new `setup` starts with an empty cache. The weak
  // keys let a converted row be freed together with its source row.
  const convertedRows = useMemo(() => new WeakMap<BillingRow, InvoiceListRow>(), [setup])
  return useMemo(
    () =>
      rows.map((row) => {
        // The cache goes by object identity: a row that arrives as a new object is converted
        // again, even if its content is the same.
        const listRow = convertedRows.get(row) ?? toInvoiceListRow(row, setup)
        convertedRows.set(row, listRow)
        return listRow
      }),
    [rows, setup, convertedRows],
  )
}

/**
 * The caller also sets `filtered` while placeholder data is shown. An empty result of the previous
 * filter would otherwise claim for a moment that there are no invoices at all.
 */
const EmptyListText = ({ filtered }: { filtered: boolean }) => (
  <div className="grid justify-items-center gap-1">
    <ReceiptIcon className="mb-1 size-7" />
    <h2 className="font-semibold text-card text-ink">
      {filtered ? 'No hay coincidencias' : 'Todavía no hay comprobantes'}
    </h2>
    {filtered
      ? 'Probá con otro cliente o cambiá el estado.'
      : 'Prepará un borrador o conectá ARCA para consultar los comprobantes que ya emitiste.'}
  </div>
)

/**
 * A button that removes all filters. When it disappears, the focus returns to where it was before, usually to the
 * search box.
 */
function RemoveFiltersButton({ onClick }: { onClick: () => void }) {
  useReturnFocusToOpener()
  return <ActionButton onClick={onClick}>Quitar filtros</ActionButton>
}

export function InvoiceList({ setup, vouchers, stateCounts, onOpen, ...props }: Props) {
  const { list, selected, openedKey } = vouchers
  const { canEdit, canExport } = setup
  const [box, width] = useElementWidth()
  // A width of 0 means that the element was not measured yet. Until then the table is used.
  const isNarrow = width > 0 && width <= MAX_CARDS_WIDTH_PX
  const [drawerRow, setDrawerRow] = useState<InvoiceListRow>()
  const exporting = useAction()
  // Without this function there are neither checkboxes nor a selection bar, so both permissions
  // are needed to select rows.
  const onSelection = setup.canSend && canExport ? vouchers.onSelection : undefined
  const filtered = Boolean(vouchers.search || vouchers.state)

  // Defer the rows of a new response. They are then rendered in small steps, which do not block typing into the search.
  const deferredRows = useDeferredValue(list.rows)
  // Deferred like the rows, so that the fading ends together with the appearance of the new rows
  // and not before.
  const isFaded = useDeferredValue(list.isPlaceholderData)

  const rows = useInvoiceListRows(deferredRows, setup)
  // The last argument holds this back until the width is known, because the table may still be
  // swapped for cards before that.
  useReturnFocusToRow(rows, openedKey, width > 0)

  // Has to stay the same function between renders, as a new one would re-render all cards or the
  // table. This works only if `onOpen` is stable too.
  const openRow = useCallback(
    (row: InvoiceListRow) => {
      // These rows open in the drawer on this screen, so the caller is not told and `openedKey`
      // stays unchanged.
      if (row.voucher) return setDrawerRow(row)
      // Remember the row before handing over to the caller, so that the focus can return to it
      // later. Writing to a ref does not cause a render.
      openedKey.current = row.key
      onOpen(row.key)
    },
    [onOpen, openedKey],
  )
  // Both layouts take the same properties. The set is memoized because a new one on each render
  // would defeat their `memo`.
  const rowsProps = {
    rows,
    selection: useMemo(() => new Set(selected.map(({ id }) => id)), [selected]),
    onSelection,
    onOpen: openRow,
  }

  // Exports what `fetchAll` returns instead of the displayed rows, which may be only the part
  // loaded so far. A failure is shown in the action line below the toolbar.
  const exportAll = () =>
    exporting.run(async () => exportInvoiceListCsv((await list.fetchAll()).map((row) => toInvoiceListRow(row, setup))))

  function removeFilters() {
    vouchers.onSearch('')
    vouchers.onState('')
  }

  // The footer also reports loading while the deferred rows lag behind: if 100 rows have arrived
  // but 50 are displayed, it keeps loading until the rest is rendered.
  return (
    <Card ref={box} className="overflow-clip">
      <ListToolbar
        vouchers={vouchers}
        stateCounts={stateCounts}
        exporting={exporting.busy}
        onExport={canExport && list.rows.length ? exportAll : undefined}
      />
      <ActionLine {...exporting} className="m-3" />
      <ScreenState
        query={list}
        keepsData
        className="py-12"
        loading={<TableSkeleton label="Cargando comprobantes…" rows={8} className="rounded-none border-0" />}
        empty={<EmptyListText filtered={filtered || list.isPlaceholderData} />}
        emptyAction={filtered && <RemoveFiltersButton onClick={removeFilters} />}
      >
        {() => (
          <>
            {onSelection && selected.length > 0 && (
              <SelectionBar
                count={selected.length}
                coversTableHead={!isNarrow}
                disabled={props.busy || list.isPlaceholderData}
                onSend={props.onSend}
                onCreditNotes={canEdit ? props.onBulkCreditNotes : undefined}
                onClear={() => onSelection([])}
              />
            )}
            <Refreshing active={isFaded}>
              {isNarrow ? (
                <InvoiceCards {...rowsProps} />
              ) : (
                <InvoiceTable
                  {...rowsProps}
                  canExport={canExport}
                  onDuplicate={canEdit ? props.onDuplicate : undefined}
                />
              )}
            </Refreshing>
            <InfiniteScrollFooter
              {...list.footer}
              loading={list.footer.loading || deferredRows.length < list.rows.length}
              noun="comprobantes"
            />
          </>
        )}
      </ScreenState>
      <ArcaVoucherDrawer row={drawerRow} onClose={() => setDrawerRow(undefined)} />
    </Card>
  )
}
