import { apiClient } from '#core/api/apiClient.ts'
import type { CardSaleRow, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { createPaging, platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { sectionFilterKey, useListControls } from '#workspaces/shared/analytics/data/listControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { ServerPeriodNote } from '#workspaces/shared/analytics/figures/ServerPeriodNote.tsx'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { SalesOverview } from './overview/SalesOverview.tsx'
import { SalesToolbar } from './SalesToolbar.tsx'
import { buildSalesQuery, INITIAL_CONTROLS } from './salesControls.ts'
import { useSalesTexts } from './salesTexts.ts'
import { ChosenSalesView } from './views/ChosenSalesView.tsx'

type Props = WorkspaceProps<SalesWorkspaceData>

const PAGING = createPaging<CardSaleRow>(platformRowKey)

function Sales({ d: payload, filtros = {}, preview }: Props & { d: SalesWorkspaceData }) {
  const subject = sectionFilterKey(payload.periodo, filtros)
  const { controls, search, change, changeAndScroll, listCard } = useListControls(INITIAL_CONTROLS, subject)
  const source = useWorkspaceData({
    name: 'sales-workspace',
    fetch: apiClient.salesWorkspace,
    query: buildSalesQuery(payload.periodo, filtros, controls, search),
    initialQuery: buildSalesQuery(payload.periodo, filtros, INITIAL_CONTROLS),
    paging: PAGING,
    payload,
    preview,
  })

  return (
    <Workspace source={source}>
      <ServerPeriodNote period={payload.periodo} filters={filtros} />
      <Overview source={source}>
        {(data) => (
          <SalesOverview key={subject} data={data} status={source.dataQuery.estado} changeAndScroll={changeAndScroll} />
        )}
      </Overview>
      <ListCard
        ref={listCard}
        source={source}
        controls={
          <SalesToolbar initialData={payload} summary={source.data?.resumen} controls={controls} change={change} />
        }
      >
        {(data) => <ChosenSalesView data={data} list={source} filters={filtros} controls={controls} change={change} />}
      </ListCard>
    </Workspace>
  )
}

export function SalesWorkspace({ d: payload, ...props }: Props) {
  const t = useSalesTexts()
  return payload ? <Sales d={payload} {...props} /> : <EmptyWorkspace>{t('sales.none')}</EmptyWorkspace>
}
