import { useMemo } from 'react'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { InvoicesWorkspaceData } from '#core/api/billRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { DueDateAgenda } from '#widgets/dueDates/DueDateAgenda.tsx'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { NOT_REPORTED } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { BillsPartProps } from '../BillsToolbar.tsx'
import type { PaidMarks } from '../bill/paidMarks.tsx'
import { ReceivedBillDetailPanel } from '../bill/ReceivedBillDetailPanel.tsx'
import { activeCurrency } from '../billsControls.ts'
import { useBillsTexts } from '../billsTexts.ts'
import { BillsTrend } from './BillsTrend.tsx'
import { createBillColumns } from './createBillColumns.tsx'
import { createBranchColumns, createProviderColumns } from './groupColumns.tsx'

const MIN_PROVIDERS_WIDTH = 780

type Props = BillsPartProps & {
  data: InvoicesWorkspaceData
  sociedad: string | undefined
  marks: PaidMarks
  onMonth: (month: string) => void
}

function BillList({ data, source, provider, sociedad, marks, controls, change }: Props) {
  const t = useBillsTexts()
  const columns = useMemo(() => createBillColumns(provider.singular, t), [provider.singular, t])
  return (
    <ExpandableRowList
      label={t('bills.list')}
      columns={columns}
      rows={source.rows}
      rowKey={platformRowKey}
      nameOf={({ numero }) => numero}
      sort={controls.sort}
      onSort={(sort) => change({ sort })}
      open={controls.open}
      onOpen={(open) => change({ open })}
      detail={(row) => (
        <ReceivedBillDetailPanel
          row={row}
          sociedad={sociedad}
          puedeEditarMarca={data.puede_editar_marca}
          onTogglePaid={(paid) => marks.toggle(row, paid)}
          toggling={marks.busy}
          markError={marks.key === platformRowKey(row) ? marks.error : undefined}
        />
      )}
      empty={t('bills.no_rows')}
      footer={source.footer}
      noun={t('bills.noun')}
    />
  )
}

export function ChosenBillsView(props: Props) {
  const t = useBillsTexts()
  const { data, provider, controls, change, onMonth } = props
  const { view } = controls
  if (view === 'facturas') return <BillList {...props} />
  if (view === 'evolucion') return <BillsTrend months={data.evolucion} />
  if (view === 'agenda') {
    if (!data.agenda?.mes) return <EmptyState>{t('bills.no_agenda')}</EmptyState>
    return (
      <div className="@lg:p-4.5 p-3">
        <DueDateAgenda d={data.agenda} currency={activeCurrency(data)} onMes={onMonth} />
      </div>
    )
  }

  // The server cannot filter by "no branch", so a click on that group lists all bills.
  const showBillsOfGroup = (group: NamedGroup) =>
    change({ [view]: group.clave === NOT_REPORTED ? undefined : group, view: 'facturas' })
  const byProvider = view === 'proveedor'
  return (
    <BreakdownTable
      key={view}
      label={byProvider ? provider.viewLabel : t('bills.by_branch')}
      columns={byProvider ? createProviderColumns(provider.singular, t) : createBranchColumns(t)}
      rows={data[`por_${view}`]}
      onPick={showBillsOfGroup}
      pickHint={t('an.filter')}
      fitsFrom={byProvider ? MIN_PROVIDERS_WIDTH : undefined}
      empty={t('bills.no_groups')}
    />
  )
}
