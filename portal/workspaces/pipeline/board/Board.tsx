import { memo, useMemo } from 'react'
import type { CrmDeal, CrmWorkspaceData } from '#core/api/crm.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { type BoardActions, StageColumn } from './StageColumn.tsx'

type Props = BoardActions & { data: CrmWorkspaceData; deals: readonly CrmDeal[] }

/** Memoized, so that typing in the search box does not re-render the board. */
export const Board = memo(function Board({ data, deals, ...controls }: Props) {
  const columns = useMemo(
    () => data.stages.map((stage) => ({ stage, deals: deals.filter((deal) => deal.stage === stage.id) })),
    [data, deals],
  )
  return (
    <section
      ref={shadeScrollEdges}
      aria-label="Oportunidades por etapa"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: an empty board must still scroll by keyboard
      tabIndex={0}
      className="relative flex gap-2.5 overflow-x-auto rounded-card pb-1 print:flex-wrap"
    >
      {columns.map((column) => (
        <StageColumn key={column.stage.id} {...column} {...controls} currency={data.moneda} />
      ))}
    </section>
  )
})
