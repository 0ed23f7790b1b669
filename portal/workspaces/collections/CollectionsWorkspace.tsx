import { joinWithDots } from '#base/text.ts'
import type { WorkspaceAlert } from '#core/api/analyticRecords.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CollectionsWorkspaceData, PayoutRow } from '#core/api/collectionRecords.ts'
import { AlertsIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { createPaging, platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import {
  useChangeAndScrollToList,
  useDebouncedSearch,
  useHidePeriodFilterWhileUnused,
} from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { CollectionsToolbar } from './CollectionsToolbar.tsx'
import {
  buildCollectionsQuery,
  controlsForAlert,
  INITIAL_CONTROLS,
  useCollectionsControls,
} from './collectionsControls.ts'
import { useCollectionsTexts } from './collectionsTexts.ts'
import { BankStatementLine } from './overview/BankStatementLine.tsx'
import { PayoutFigures } from './overview/PayoutFigures.tsx'
import { ChosenCollectionsView } from './views/ChosenCollectionsView.tsx'

const PAGING = createPaging<PayoutRow>(platformRowKey)
const SEARCH_DELAY_MS = 260
const FRESH_MS = 15_000

const hasFigures = (data?: CollectionsWorkspaceData) => Boolean(data?.estado && data.resumen)

const formatAlertFigure = ({ cantidad, importe }: WorkspaceAlert) =>
  joinWithDots(cantidad > 0 && formatNumber(cantidad), importe != null && formatMoney(importe))

export function CollectionsWorkspace({ d: payload, filtros = {}, preview }: WorkspaceProps<CollectionsWorkspaceData>) {
  const t = useCollectionsTexts()
  const [controls, change] = useCollectionsControls(filtros)
  const { changeAndScroll, listCard } = useChangeAndScrollToList(change)
  const search = useDebouncedSearch(controls.typed, SEARCH_DELAY_MS)
  const source = useWorkspaceData({
    name: 'collections-workspace',
    fetch: apiClient.collectionsWorkspace,
    query: buildCollectionsQuery(filtros, controls, search),
    initialQuery: buildCollectionsQuery(filtros, INITIAL_CONTROLS),
    paging: PAGING,
    staleTime: FRESH_MS,
    payload: hasFigures(payload) ? payload : undefined,
    preview,
  })
  const changeView = useHidePeriodFilterWhileUnused(controls.view === 'calendario', change)

  if (source.data && !hasFigures(source.data)) {
    return (
      <EmptyWorkspace>
        <WalletIcon className="mx-auto mb-2 size-6" />
        {t('collections.none')}
      </EmptyWorkspace>
    )
  }
  return (
    <Workspace source={source}>
      <Overview source={source}>
        {(data) => (
          <>
            <PayoutFigures status={data.estado} changeAndScroll={changeAndScroll} />
            <BankStatementLine until={data.estado.banco_hasta} summary={data.resumen} />
            <AlertStrip
              alerts={data.alertas}
              seriousIcon={AlertsIcon}
              figureOf={formatAlertFigure}
              actionOf={(alert) => () => changeAndScroll(controlsForAlert(alert.tipo))}
            />
          </>
        )}
      </Overview>
      <ListCard
        ref={listCard}
        source={source}
        controls={<CollectionsToolbar source={source} controls={controls} change={change} changeView={changeView} />}
      >
        {(data) => (
          <ChosenCollectionsView data={data} source={source} filtros={filtros} controls={controls} change={change} />
        )}
      </ListCard>
    </Workspace>
  )
}
