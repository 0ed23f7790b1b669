/*
 * Chooses what fills the body of the workspace from `controls.view`: the calendar, the month
 * tiles, a table of groups or the list of payouts. The first three read the loaded `data`, while
 * the list takes its rows and footer from `source`. Clicks do not alter the data here. They go
 * through `change` as new controls, which can also switch the view.
 */
import { useMemo } from 'react'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import type { CollectionsWorkspaceData, PayoutRow } from '#core/api/collectionRecords.ts'
import { CalendarWidget } from '#widgets/payouts/CalendarWidget.tsx'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { type ChangeControls, useOptimisticValue } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { SettlementDetailPanel } from '#workspaces/shared/settlements/SettlementDetailPanel.tsx'
import { settlementNumber } from '#workspaces/shared/settlements/settlementLabels.ts'
import { type CollectionsControls, controlsForCalendarClick, controlsForMonth } from '../collectionsControls.ts'
import { useCollectionsTexts } from '../collectionsTexts.ts'
import { createPayoutColumns } from './createPayoutColumns.tsx'
import { MonthTiles } from './MonthTiles.tsx'
import { PayoutGroupTable } from './PayoutGroupTable.tsx'

type Props = {
  data: CollectionsWorkspaceData
  source: WorkspaceSource<CollectionsWorkspaceData, PayoutRow>
  filtros: SectionFilters
  controls: CollectionsControls
  change: ChangeControls<CollectionsControls>
}

export function ChosenCollectionsView({ data, source, filtros, controls, change }: Props) {
  const t = useCollectionsTexts()
  // A right that is absent from the summary counts as not granted, so the tax and bank parts stay
  // hidden.
  const { puede_ver_impuestos: seesTaxes = false, puede_ver_conciliacion: seesBank = false } = data.resumen
  // This hook and the next one must stay above the early returns below, because React needs the
  // same hooks in the same order on every render, whichever view is open.
  const columns = useMemo(() => createPayoutColumns(t, seesBank), [t, seesBank])
  const [open, onOpen] = useOptimisticValue(controls.open, (key) => change({ open: key }))
  const { view } = controls

  // In a preview, the calendar gets no handlers, so a click cannot change the controls. The
  // current day comes from the calendar data (`hoy`) and not from the browser's clock.
  if (view === 'calendario') {
    return (
      <div className="@lg:p-4.5 p-3">
        <CalendarWidget
          d={data.calendario}
          // While other data is loading, the previous data is already faded, so the calendar needs no loading state.
          loading={source.isFetching && !source.isPreviousData}
          onMes={source.preview ? undefined : (month) => change(controlsForMonth(month, data.calendario.hoy, filtros))}
          onPick={source.preview ? undefined : (point) => change(controlsForCalendarClick(point))}
        />
      </div>
    )
  }
  if (view === 'evolucion') return <MonthTiles months={data.evolucion} seesTaxes={seesTaxes} />
  // Only the three kinds of groups are left here, so `view` serves as the name of both the data
  // field and the control. Picking a store sets `sucursal` to that row and opens the list, and
  // `buildCollectionsQuery` then reads its `clave`.
  if (view !== 'acreditaciones') {
    return (
      <PayoutGroupTable
        kind={view}
        rows={data[`por_${view}`]}
        seesBank={seesBank}
        sort={controls.groupSort}
        onSort={(groupSort) => change({ groupSort })}
        onPick={(group) => change({ [view]: group, view: 'acreditaciones' })}
      />
    )
  }
  // In the detail panel, `fecha_acreditacion: null` stands before the spread, so it fills in only
  // for a row without that field. After the spread, it would wipe out a real date.
  return (
    <ExpandableRowList
      label={t('collections.view_acreditaciones')}
      columns={columns}
      rows={source.rows}
      rowKey={platformRowKey}
      nameOf={settlementNumber}
      sort={controls.sort}
      onSort={(sort) => change({ sort })}
      open={open}
      onOpen={onOpen}
      detail={(row) => (
        <SettlementDetailPanel
          row={{ fecha_acreditacion: null, ...row }}
          sociedad={filtros.sociedad}
          puedeVerImpuestos={seesTaxes}
          puedeVerConciliacion={seesBank}
        />
      )}
      empty={t('collections.no_rows')}
      footer={source.footer}
      noun={t('collections.noun')}
    />
  )
}
