/*
 * Renders one section of a supplier's drawer from a list that covers all suppliers. The caller
 * passes the whole query and a `describe` function that turns a row into display texts, so the
 * same component serves orders and payments. Filtering happens here on each render, and a click
 * reports only the row's id.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'

type DocumentLine = { name: ReactNode; detail: string; amount: string; remark?: ReactNode }

type Props<Row> = {
  title: string
  empty: string
  supplierId: string
  /** The orders or payments of all suppliers. */
  query: UseQueryResult<Row[]>
  describe: (row: Row) => DocumentLine
  onOpen: (id: string) => void
}

/** Lists a supplier's orders or payments as buttons. A long list scrolls in its own box, to keep the drawer short. */
export function SupplierDocuments<Row extends { id: string; supplierId: string }>(props: Props<Row>) {
  const { title, query, describe, onOpen } = props
  // Stays undefined until the query has data, which differs from an empty array: the title has no
  // count while undefined, but shows "(0)" when loaded rows include none of this supplier's. With
  // 40 rows loaded and 3 matching, it ends in "(3)".
  const supplierRows = query.data?.filter(({ supplierId }) => supplierId === props.supplierId)

  function renderDocument(row: Row) {
    const { name, detail, amount, remark } = describe(row)
    return (
      <li key={row.id}>
        <button
          type="button"
          onClick={() => onOpen(row.id)}
          className="flex w-full items-center justify-between gap-4 px-3 py-2 text-left text-compact -outline-offset-2 transition-colors hover:bg-soft"
        >
          <div className="wrap-anywhere min-w-0">
            <TwoLineCell secondLine={detail}>
              <span className="flex flex-wrap items-center gap-x-2 font-semibold">{name}</span>
            </TwoLineCell>
          </div>
          <div className="figures shrink-0 text-right">
            <TwoLineCell secondLine={remark}>{amount}</TwoLineCell>
          </div>
        </button>
      </li>
    )
  }

  // Emptiness is judged on the filtered rows. The query may hold rows of other suppliers and this
  // section still has to show its `empty` text.
  return (
    <DetailSection title={supplierRows ? `${title} (${formatNumber(supplierRows.length)})` : title}>
      <ScreenState
        keepsData
        query={query}
        isEmpty={() => !supplierRows?.length}
        empty={props.empty}
        className="min-h-0"
      >
        {() => (
          <ul className="max-h-76 divide-y overflow-y-auto rounded-control border">
            {supplierRows?.map(renderDocument)}
          </ul>
        )}
      </ScreenState>
    </DetailSection>
  )
}
