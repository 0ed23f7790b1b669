/*
 * Lists the orders or payments of one supplier, taken from a query that covers all suppliers.
 * `describe` supplies the texts of each line, so this component needs only `id` and `supplierId`
 * from a row. The title, the empty check and the list all use the same filtered rows, which keeps
 * the count in step with what is shown.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { Stacked } from '../../shared/page/RecordTable.tsx'
import { currentData } from '../../shared/page/reading.ts'

type PaperLine = { name: ReactNode; detail: string; amount: string; remark?: ReactNode }

type Props<Paper> = {
  title: string
  empty: string
  supplierId: string
  /** The papers of all suppliers. */
  query: UseQueryResult<Paper[]>
  describe: (paper: Paper) => PaperLine
  onOpen: (id: string) => void
}

/** A supplier's orders or payments, each a button. A long list scrolls in its own box, so that the next is in reach. */
export function SupplierPapers<Paper extends { id: string; supplierId: string }>(props: Props<Paper>) {
  const { title, query, describe, onOpen } = props
  // Undefined as long as `currentData` gives nothing, and then the title carries no number. If it
  // gives 12 papers of which 5 match, the title ends in "(5)".
  const own = currentData(query)?.filter(({ supplierId }) => supplierId === props.supplierId)

  // Used directly as the `map` callback. The paper's id serves as the React key and as the value
  // passed to `onOpen`, so it must be unique within the list.
  function line(paper: Paper) {
    const { name, detail, amount, remark } = describe(paper)
    return (
      <li key={paper.id}>
        <button
          type="button"
          onClick={() => onOpen(paper.id)}
          className="flex w-full items-center justify-between gap-4 px-3 py-2 text-left text-compact -outline-offset-2 transition-colors hover:bg-soft"
        >
          <div className="wrap-anywhere min-w-0">
            <Stacked under={detail}>
              <span className="flex flex-wrap items-center gap-x-2 font-semibold">{name}</span>
            </Stacked>
          </div>
          <div className="figures shrink-0 text-right">
            <Stacked under={remark}>{amount}</Stacked>
          </div>
        </button>
      </li>
    )
  }

  return (
    <DetailSection title={own ? `${title} (${formatNumber(own.length)})` : title}>
      <ScreenState query={query} isEmpty={() => !own?.length} empty={props.empty} className="min-h-0">
        {() => <ul className="max-h-76 divide-y overflow-y-auto rounded-control border">{own?.map(line)}</ul>}
      </ScreenState>
    </DetailSection>
  )
}
