import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SettlementRow, SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { listRequest, subjectOf, useListControls } from '#workspaces/shared/analytics/data/drilledList.ts'
import { pagesOf, platformRowKey } from '#workspaces/shared/analytics/data/pagesOf.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { ServersDays } from '#workspaces/shared/analytics/figures/ServersDays.tsx'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { SettlementFigures } from './SettlementFigures.tsx'
import { SettlementsToolbar } from './SettlementsToolbar.tsx'
import { ALERT_STATUSES, START } from './settlementsControls.ts'
import { countLabel, useSettlementsTexts } from './settlementsTexts.ts'
import { ChosenView } from './views/ChosenView.tsx'

type Props = WorkspaceProps<SettlementsWorkspaceData>

const PAGING = pagesOf<SettlementRow>(platformRowKey)

function Settlements({ d, filtros = {}, preview }: Props & { d: SettlementsWorkspaceData }) {
  const t = useSettlementsTexts()
  const { controls, search, change, leadTo, listCard } = useListControls(START, subjectOf(d.periodo, filtros))
  const source = useWorkspaceData({
    name: 'settlement-workspace',
    fetch: apiClient.settlementWorkspace,
    asked: listRequest(d.periodo, filtros, controls, search),
    start: listRequest(d.periodo, filtros, START),
    paging: PAGING,
    d,
    preview,
  })

  function actionOf({ tipo }: WorkspaceAlert) {
    const status = ALERT_STATUSES.get(tipo)
    // An alert counts whatever is searched: under an old search its list would come up empty.
    return status && (() => leadTo({ status, view: 'liquidaciones', typed: '' }))
  }

  return (
    <Workspace source={source}>
      <ServersDays period={d.periodo} filters={filtros} />
      <Overview source={source}>
        {({ resumen, alertas }) => (
          <>
            <SettlementFigures summary={resumen} />
            <AlertStrip
              alerts={alertas}
              figureOf={({ importe, cantidad }) => formatMoney(importe, null, countLabel(cantidad, t))}
              actionOf={actionOf}
            />
          </>
        )}
      </Overview>
      <ListCard
        ref={listCard}
        source={source}
        controls={<SettlementsToolbar first={d} summary={source.data?.resumen} controls={controls} change={change} />}
      >
        {(data) => <ChosenView data={data} list={source} filters={filtros} controls={controls} change={change} />}
      </ListCard>
    </Workspace>
  )
}

export function SettlementsWorkspace({ d, ...props }: Props) {
  const t = useSettlementsTexts()
  return d ? <Settlements d={d} {...props} /> : <EmptyWorkspace>{t('settlements.none')}</EmptyWorkspace>
}
