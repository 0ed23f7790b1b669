/*
 * Renders two cards from one CRM workspace: a chart of the stages and a table of the owners, both
 * labelled with the workspace's `moneda`. The chart takes the stages after a filter, while the
 * table takes the `byOwner` summaries as they come. ChartFrame gets the plot as a component with
 * its data props beside it, not as a finished element, and the plot additionally takes its size as
 * props.
 */
import { memo } from 'react'
import type { CrmOwnerSummary, CrmWorkspaceData } from '#core/api/crm.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ChartBarIcon, UsersIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { ChartFrame } from '#widgets/charts/ChartFrame.tsx'
import { ChartCard } from '#workspaces/shared/analytics/figures/ChartCard.tsx'
import { formatAmount } from '../pipelineRules.ts'

/**
 * The plot imports recharts, so the dynamic import keeps that library out of this module's static
 * imports. The second argument has to match the named export, because FunnelPlot has no default
 * export.
 */
const FunnelPlot = lazyComponent(() => import('./FunnelPlot.tsx'), 'FunnelPlot')

/**
 * A function and not a constant, because the amounts need a currency that arrives with the data.
 * An empty owner name shows as MISSING.
 */
const createOwnerColumns = (currency: string): Columns<CrmOwnerSummary> => [
  { key: 'owner', header: 'Responsable', truncate: 140, render: ({ owner }) => owner || MISSING },
  {
    key: 'open',
    header: 'Abiertas',
    align: 'right',
    // The no-break space keeps the count and its amount on the same line in a narrow cell.
    render: (row) => `${formatNumber(row.openCount)}\u00a0(${formatAmount(row.openCents, currency)})`,
  },
  { key: 'weighted', header: 'Ponderado', align: 'right', render: (row) => formatAmount(row.weightedCents, currency) },
  {
    key: 'won',
    header: 'Ganado',
    align: 'right',
    render: (row) => <span className="text-ok">{formatAmount(row.wonCents, currency)}</span>,
  },
]

/**
 * The memo skips a render while `data` is the same object. A stage reaches the chart if its `open`
 * is truthy or its id is 'won', so the won stage stays in even when it is not open.
 */
export const Funnel = memo(function Funnel({ data: { stages, byOwner, moneda } }: { data: CrmWorkspaceData }) {
  return (
    <div className="grid @5xl:grid-cols-[2fr_3fr] grid-cols-1 @3xl:gap-4.5 gap-3.5">
      <ChartCard
        icon={ChartBarIcon}
        title={`Embudo por etapa (${moneda})`}
        description="Monto total vs. forecast ponderado según probabilidad de cierre"
      >
        <ChartFrame
          plot={FunnelPlot}
          props={{ stages: stages.filter(({ id, open }) => open || id === 'won'), currency: moneda }}
          className="h-64"
        />
      </ChartCard>
      <ChartCard
        icon={UsersIcon}
        title="Desempeño por responsable"
        description={`Cartera abierta, ponderado y cerrado ganado en ${moneda}`}
      >
        <DataTable
          label="Desempeño por responsable"
          stickyFirst
          columns={createOwnerColumns(moneda)}
          rows={byOwner}
          rowKey={({ owner }) => owner}
          empty={`Todavía no hay oportunidades cargadas en ${moneda}.`}
        />
      </ChartCard>
    </div>
  )
})
