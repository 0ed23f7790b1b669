/*
 * Shows the table or tiles for the view chosen in the controls. Plans, campaigns, months and
 * breakdowns read their rows from data, while the operations come from list together with its
 * footer. Picking a plan or group turns it into a filter and switches to the operations in the
 * same change.
 */
import { useMemo } from 'react'
import type { PromotedSaleRow, PromotionsWorkspaceData } from '#core/api/promotionRecords.ts'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ExpandableRowList } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { PromotionOperationDetail } from '../operation/PromotionOperationDetail.tsx'
import { filtersForPlan, type PromotionsControls } from '../promotionsControls.ts'
import { usePromotionsTexts } from '../promotionsTexts.ts'
import { CampaignsTable } from './CampaignsTable.tsx'
import { createOperationColumns } from './createOperationColumns.tsx'
import { MonthTiles } from './MonthTiles.tsx'
import { PlansTable } from './PlansTable.tsx'
import { PromotionBreakdownTable } from './PromotionBreakdownTable.tsx'

type Props = {
  data: PromotionsWorkspaceData
  list: Pick<WorkspaceSource<PromotionsWorkspaceData, PromotedSaleRow>, 'rows' | 'footer'>
  sociedad: string | undefined
  controls: PromotionsControls
  change: ChangeControls<PromotionsControls>
}

export function ChosenPromotionsView({ data, list, sociedad, controls, change }: Props) {
  const t = usePromotionsTexts()
  const { view } = controls
  // Without a summary the permission is unknown, so costs stay hidden.
  const seesCosts = Boolean(data.resumen?.puede_ver_impuestos)
  // Built before the switch, since a hook must not run for some views and not for others. The
  // columns keep their identity until the texts or the permission change.
  const columns = useMemo(() => createOperationColumns(t, seesCosts), [t, seesCosts])
  // The view comes after the spread, so it wins over a view in picks.
  const showOperations: ChangeControls<PromotionsControls> = (picks) => change({ ...picks, view: 'operaciones' })

  switch (view) {
    case 'planes':
      return (
        <PlansTable
          rows={data.por_plan}
          seesCosts={seesCosts}
          onPick={(plan) => showOperations(filtersForPlan(plan))}
        />
      )
    case 'campanas':
      return <CampaignsTable rows={data.por_campana} seesCosts={seesCosts} />
    case 'evolucion':
      return <MonthTiles months={data.evolucion} seesCosts={seesCosts} />
    case 'operaciones':
      // An operation without a coupon, or with an empty one, is named by its ext_id.
      return (
        <ExpandableRowList
          label={t('promo.tab_operaciones')}
          columns={columns}
          rows={list.rows}
          rowKey={platformRowKey}
          nameOf={(sale) => sale.cupon || sale.ext_id}
          sort={controls.sort}
          onSort={(sort) => change({ sort })}
          open={controls.open}
          onOpen={(open) => change({ open })}
          detail={(row) => <PromotionOperationDetail row={row} sociedad={sociedad} puedeVerImpuestos={seesCosts} />}
          empty={t('promo.no_rows')}
          footer={list.footer}
          noun={t('promo.noun')}
        />
      )
    // After the cases above, the type of view is narrowed to the group kinds, so it serves both as
    // the suffix of the data field and as the filter's key. For tarjeta, the rows come from
    // por_tarjeta, and picking Visa sets tarjeta to Visa. The breakdowns share breakdownSort,
    // which is separate from the sort of the operations.
    default:
      return (
        <PromotionBreakdownTable
          kind={view}
          rows={data[`por_${view}`]}
          seesCosts={seesCosts}
          sort={controls.breakdownSort}
          onSort={(breakdownSort) => change({ breakdownSort })}
          onPick={({ clave, nombre }) => showOperations({ [view]: { clave, nombre } })}
        />
      )
  }
}
