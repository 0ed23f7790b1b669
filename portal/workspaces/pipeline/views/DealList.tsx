/*
 * Shows the deals as a table below chips for the stage and a button for the CSV export. The chosen
 * filter belongs to the parent: a chip calls `change`, and the new value comes back as `filter`.
 * The filtered deals feed both the export and the table, but the table receives them deferred, so
 * that a long list does not block the chips. The columns are chosen by the measured width of the
 * box around the table, not by that of the window.
 */
import { memo, useDeferredValue, useMemo } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import type { CrmDeal } from '#core/api/crm.ts'
import { Pill } from '#core/ui/Pill.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { TABLE_EDGES } from '#workspaces/shared/analytics/tables/cells.tsx'
import { CRM_STAGES, stageOf } from '#workspaces/shared/crm.ts'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import { TwoLineCell } from '#workspaces/shared/page/RecordTable.tsx'
import { createDealsCsv, type DealFilter, filterDeals, formatAmount, type PipelineControls } from '../pipelineRules.ts'
import { CardWithFilters } from './CardWithFilters.tsx'

/**
 * The stages come from `CRM_STAGES`, so a stage added there gets its own chip here.
 */
const CHIPS: Array<{ value: DealFilter; label: string }> = [
  { value: 'all', label: 'Todas' },
  { value: 'open', label: 'Abiertas' },
  ...CRM_STAGES.map(({ id, label }) => ({ value: id, label })),
]

const renderTitle = ({ title }: CrmDeal) => <span className="wrap-anywhere font-semibold">{title}</span>
const formatDealAmount = (deal: CrmDeal) => formatAmount(deal.amountCents, deal.currency)
const formatWeightedAmount = (deal: CrmDeal) => formatAmount(deal.weightedCents, deal.currency)
const renderTitleAndCustomer = (deal: CrmDeal) => (
  <TwoLineCell secondLine={deal.customerName}>{renderTitle(deal)}</TwoLineCell>
)

/**
 * Puts the stage and its probability into one pill, which the narrow layout reuses below the
 * amount.
 */
function renderStage({ stage, probability }: CrmDeal) {
  const { tone, label } = stageOf(stage)
  return <Pill tone={tone}>{`${label} · ${formatNumber(probability)}%`}</Pill>
}

/**
 * An empty customer or owner is an empty string, so `||` is needed to show `MISSING`; `??` would
 * leave the cell blank.
 */
const COLUMNS: Columns<CrmDeal> = [
  { key: 'title', header: 'Oportunidad', truncate: 260, render: renderTitle },
  { key: 'customer', header: 'Cliente', truncate: 190, render: (deal) => deal.customerName || MISSING },
  { key: 'stage', header: 'Etapa', render: renderStage },
  { key: 'amount', header: 'Importe', align: 'right', render: formatDealAmount },
  { key: 'weighted', header: 'Ponderado', align: 'right', render: formatWeightedAmount },
  { key: 'close', header: 'Cierre est.', tabular: true, render: (deal) => formatDate(deal.expectedClose) },
  { key: 'owner', header: 'Responsable', truncate: 130, render: (deal) => deal.owner || MISSING },
]

/** The columns for medium widths: the same seven values in four columns. */
const MEDIUM_COLUMNS: Columns<CrmDeal> = [
  { key: 'title', header: <TwoLineCell secondLine="Cliente">Oportunidad</TwoLineCell>, render: renderTitleAndCustomer },
  { key: 'stage', header: 'Etapa', render: renderStage },
  {
    key: 'amount',
    header: <TwoLineCell secondLine="Ponderado">Importe</TwoLineCell>,
    align: 'right',
    render: (deal) => <TwoLineCell secondLine={formatWeightedAmount(deal)}>{formatDealAmount(deal)}</TwoLineCell>,
  },
  {
    key: 'close',
    header: <TwoLineCell secondLine="Responsable">Cierre est.</TwoLineCell>,
    tabular: true,
    // An empty owner is passed on as it is. Wrapped in the `div`, it would be an element and no
    // longer count as empty.
    render: ({ owner, expectedClose }) => (
      <TwoLineCell secondLine={owner && <div className="max-w-32 truncate">{owner}</div>}>
        {formatDate(expectedClose)}
      </TwoLineCell>
    ),
  },
]

/**
 * Two columns for small widths, with the customer below the title and the stage below the amount.
 * The weighted amount, the closing date and the owner are left out here, but the CSV file still
 * contains them.
 */
const NARROW_COLUMNS: Columns<CrmDeal> = [
  { key: 'title', header: 'Oportunidad', render: renderTitleAndCustomer },
  {
    key: 'amount',
    header: 'Importe',
    align: 'right',
    render: (deal) => <TwoLineCell secondLine={renderStage(deal)}>{formatDealAmount(deal)}</TwoLineCell>,
  },
]

function dealColumnsForWidth(width: number) {
  // Before the width has been measured, show the columns for wide pages.
  if (!width || width >= 980) return COLUMNS
  // For example, a width of 979 gives four columns, 560 still gives four, and 559 gives two.
  return width >= 560 ? MEDIUM_COLUMNS : NARROW_COLUMNS
}

/**
 * The number of rows drawn in the very first render, before the rest follows.
 */
const FIRST_ROWS = 20

type Props = {
  deals: readonly CrmDeal[]
  currency: string
  filter: DealFilter
  /**
   * Blocks only the export, so that no file is made from deals that belong to earlier parameters.
   * The table and the chips stay usable.
   */
  isPreviousData: boolean
  change: ChangeControls<PipelineControls>
  onOpen: (deal: CrmDeal) => void
}

/**
 * `memo` skips rendering while the props are the same, for example during typing in the search
 * box. This works only if the parent passes the same `deals`, `change` and `onOpen` each time; a
 * function created inline would defeat it.
 */
export const DealList = memo(function DealList({ deals, currency, filter, isPreviousData, change, onOpen }: Props) {
  const [box, width] = useElementWidth()
  // Keeps the same array while the deals and the filter stay the same. `useDeferredValue` compares
  // by identity, so a new array in every render would start another background render each time.
  const listed = useMemo(() => filterDeals(deals, filter), [deals, filter])
  // With 300 deals, the first render draws 20 rows, and React then renders all 300 in the
  // background. After a change of filter, the old rows stay visible until the new ones are ready,
  // while the chips already show the new choice.
  const rows = useDeferredValue(listed, listed.slice(0, FIRST_ROWS))
  return (
    <CardWithFilters
      chips={
        <FilterChips label="Etapa" chips={CHIPS} value={filter} onChange={(dealFilter) => change({ dealFilter })} />
      }
      action={
        listed.length > 0 && (
          <CsvButton label="Exportar CSV" disabled={isPreviousData} file={() => createDealsCsv(listed, currency)} />
        )
      }
    >
      <div ref={box}>
        <DataTable
          label="Oportunidades"
          columns={dealColumnsForWidth(width)}
          rows={rows}
          rowKey={({ id }) => id}
          onRowClick={onOpen}
          empty="No hay oportunidades para este filtro."
          className={TABLE_EDGES}
        />
      </div>
    </CardWithFilters>
  )
})
