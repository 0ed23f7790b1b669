import { useMemo } from 'react'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { CardSaleRow, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { isSectionFilteredBy } from '#workspaces/shared/analytics/data/listControls.ts'
import { type ChangeControls, useOptimisticValue } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { SaleDetailPanel } from '../sale/SaleDetailPanel.tsx'
import type { SalesControls } from '../salesControls.ts'
import { useSalesTexts } from '../salesTexts.ts'
import { createSaleColumns } from './createSaleColumns.tsx'
import { InstallmentPlansTable, SalesBreakdownTable } from './groupTables.tsx'
import { MonthlyTable } from './MonthlyTable.tsx'

type Props = {
  data: SalesWorkspaceData
  list: Pick<WorkspaceSource<SalesWorkspaceData, CardSaleRow>, 'rows' | 'footer'>
  filters: SectionFilters
  controls: SalesControls
  change: ChangeControls<SalesControls>
}

function SaleList({ data, list, filters, controls, change }: Props) {
  const t = useSalesTexts()
  const seesCosts = data.resumen.puede_ver_impuestos
  const columns = useMemo(() => createSaleColumns(t, seesCosts), [t, seesCosts])
  const [open, onOpen] = useOptimisticValue(controls.open, (key) => change({ open: key }))
  return (
    <ExpandableRowList
      label={t('sales.list')}
      columns={columns}
      rows={list.rows}
      rowKey={platformRowKey}
      nameOf={({ cupon, ext_id }) => cupon || ext_id}
      sort={controls.sort}
      onSort={(sort) => change({ sort })}
      open={open}
      onOpen={onOpen}
      detail={(row) => <SaleDetailPanel row={row} sociedad={filters.sociedad} puedeVerImpuestos={seesCosts} />}
      empty={t('sales.no_rows')}
      footer={list.footer}
      noun={t('sales.noun')}
    />
  )
}

export function ChosenSalesView(props: Props) {
  const { data, filters, controls, change } = props
  const { view } = controls
  if (view === 'operaciones') return <SaleList {...props} />
  if (view === 'evolucion') return <MonthlyTable months={data.evolucion} />

  const seesCosts = data.resumen.puede_ver_impuestos
  const showSalesOfGroup = (group: NamedGroup) => change({ [view]: group, view: 'operaciones', typed: '' })
  if (view === 'cuotas')
    return <InstallmentPlansTable rows={data.por_cuotas} puedeVerImpuestos={seesCosts} onSelect={showSalesOfGroup} />

  return (
    <SalesBreakdownTable
      key={view}
      kind={view}
      rows={data[`por_${view}`]}
      search={controls.typed}
      puedeVerImpuestos={seesCosts}
      onSelect={isSectionFilteredBy(view, filters) ? undefined : showSalesOfGroup}
    />
  )
}
