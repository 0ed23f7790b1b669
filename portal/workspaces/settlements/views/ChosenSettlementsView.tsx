import { useMemo } from 'react'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { SettlementRow, SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { isSectionFilteredBy } from '#workspaces/shared/analytics/data/listControls.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { SettlementDetailPanel } from '#workspaces/shared/settlements/SettlementDetailPanel.tsx'
import { settlementNumber } from '#workspaces/shared/settlements/settlementLabels.ts'
import type { SettlementsControls } from '../settlementsControls.ts'
import { useSettlementsTexts } from '../settlementsTexts.ts'
import { createSettlementColumns } from './createSettlementColumns.tsx'
import { SettlementBreakdownTable, SettlementsByDayTable } from './groupTables.tsx'
import { TrendTable } from './TrendTable.tsx'

type Props = {
  data: SettlementsWorkspaceData
  list: Pick<WorkspaceSource<SettlementsWorkspaceData, SettlementRow>, 'rows' | 'footer'>
  filters: SectionFilters
  controls: SettlementsControls
  change: ChangeControls<SettlementsControls>
}

export function ChosenSettlementsView({ data, list, filters, controls, change }: Props) {
  const t = useSettlementsTexts()
  const { puede_ver_impuestos: taxes, puede_ver_conciliacion: bank } = data.resumen
  const columns = useMemo(() => createSettlementColumns(t, { taxes, bank }), [t, taxes, bank])
  const permissions = { puedeVerImpuestos: taxes, puedeVerConciliacion: bank }
  const { view } = controls

  if (view === 'evolucion') return <TrendTable months={data.evolucion} seesTaxes={taxes} />
  if (view === 'dia') return <SettlementsByDayTable rows={data.por_dia} puedeVerImpuestos={taxes} />
  if (view !== 'liquidaciones') {
    return (
      <SettlementBreakdownTable
        key={view}
        kind={view}
        rows={data[`por_${view}`]}
        search={controls.typed}
        {...permissions}
        onSelect={
          isSectionFilteredBy(view, filters)
            ? undefined
            : // Clear the search. It may be the group's name, which the list does not search for.
              (group) => change({ [view]: group, view: 'liquidaciones', typed: '' })
        }
      />
    )
  }
  return (
    // Use less padding than usual, so that ten columns fit on a laptop.
    <div className="@lg:[:where(&)_:is(th,td):where(:not([colspan]))]:px-1">
      <ExpandableRowList
        label={t('settlements.list')}
        columns={columns}
        rows={list.rows}
        rowKey={platformRowKey}
        nameOf={settlementNumber}
        sort={controls.sort}
        onSort={(sort) => change({ sort })}
        open={controls.open}
        onOpen={(open) => change({ open })}
        detail={(row) => <SettlementDetailPanel row={row} sociedad={filters.sociedad} {...permissions} />}
        empty={t('settlements.no_rows')}
        footer={list.footer}
        noun={t('settlements.noun')}
      />
    </div>
  )
}
