import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SettlementRow, SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { createPaging, platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { buildListQuery, sectionFilterKey, useListControls } from '#workspaces/shared/analytics/data/listControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { ServerPeriodNote } from '#workspaces/shared/analytics/figures/ServerPeriodNote.tsx'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { SettlementFigures } from './SettlementFigures.tsx'
import { SettlementsToolbar } from './SettlementsToolbar.tsx'
import { ALERT_STATUSES, INITIAL_CONTROLS } from './settlementsControls.ts'
import { settlementCountLabel, useSettlementsTexts } from './settlementsTexts.ts'
import { ChosenSettlementsView } from './views/ChosenSettlementsView.tsx'

type Props = WorkspaceProps<SettlementsWorkspaceData>

const PAGING = createPaging<SettlementRow>(platformRowKey)

function Settlements({ d: payload, filtros = {}, preview }: Props & { d: SettlementsWorkspaceData }) {
  const t = useSettlementsTexts()
  const { controls, search, change, changeAndScroll, listCard } = useListControls(
    INITIAL_CONTROLS,
    sectionFilterKey(payload.periodo, filtros),
  )
  const source = useWorkspaceData({
    name: 'settlement-workspace',
    fetch: apiClient.settlementWorkspace,
    query: buildListQuery(payload.periodo, filtros, controls, search),
    initialQuery: buildListQuery(payload.periodo, filtros, INITIAL_CONTROLS),
    paging: PAGING,
    payload,
    preview,
  })

  function actionOf({ tipo }: WorkspaceAlert) {
    const status = ALERT_STATUSES.get(tipo)
    return status && (() => changeAndScroll({ status, view: 'liquidaciones' }))
  }

  return (
    <Workspace source={source}>
      <ServerPeriodNote period={payload.periodo} filters={filtros} />
      <Overview source={source}>
        {({ resumen, alertas }) => (
          <>
            <SettlementFigures summary={resumen} />
            <AlertStrip
              alerts={alertas}
              figureOf={({ importe, cantidad }) => formatMoney(importe, null, settlementCountLabel(cantidad, t))}
              actionOf={actionOf}
            />
          </>
        )}
      </Overview>
      <ListCard
        ref={listCard}
        source={source}
        controls={
          <SettlementsToolbar
            initialData={payload}
            summary={source.data?.resumen}
            controls={controls}
            change={change}
          />
        }
      >
        {(data) => (
          <ChosenSettlementsView data={data} list={source} filters={filtros} controls={controls} change={change} />
        )}
      </ListCard>
    </Workspace>
  )
}

export function SettlementsWorkspace({ d: payload, ...props }: Props) {
  const t = useSettlementsTexts()
  return payload ? <Settlements d={payload} {...props} /> : <EmptyWorkspace>{t('settlements.none')}</EmptyWorkspace>
}
