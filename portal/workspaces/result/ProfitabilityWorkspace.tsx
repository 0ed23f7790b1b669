/*
 * Builds the profitability screen from a period bar, the main figures and a card with four tabs. A
 * single `useWorkspaceData` call supplies `source` to all of them, so they show the same data. The
 * chosen currency is local state that goes into the query, while the chosen tab only selects which
 * view renders that data and is not part of any request.
 */
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { ChartBarIcon, CreditCardIcon, StoreIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { useTexts } from '#locale/translate.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { EmptyWorkspace, ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { BranchTable, ChannelTable } from './collectedTables.tsx'
import { IncomeStatement } from './IncomeStatement.tsx'
import { MonthlyTrend } from './MonthlyTrend.tsx'
import { PeriodBar } from './PeriodBar.tsx'
import { ResultFigures } from './ResultFigures.tsx'

/**
 * Declaration merging adds the cache name of this workspace to the shared interface. It must match
 * the `name` passed to `useWorkspaceData` below.
 */
declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'profitability-workspace'> {}
}

/**
 * `as const` keeps each `value` a literal, from which the type of the tab state is derived. A new
 * tab also needs a text named `profit.tab_` plus its value, and its `View` must work with `data`
 * as its only prop.
 */
const TABS = [
  { value: 'cascada', icon: TableCellsIcon, View: IncomeStatement },
  { value: 'canal', icon: CreditCardIcon, View: ChannelTable },
  { value: 'sucursal', icon: StoreIcon, View: BranchTable },
  { value: 'evolucion', icon: ChartBarIcon, View: MonthlyTrend },
] as const

export function ProfitabilityWorkspace({
  d: payload,
  filtros = {},
  preview,
}: WorkspaceProps<ProfitabilityWorkspaceData>) {
  const t = useTexts(resultTexts)
  // `||` also replaces an empty currency, which `??` would keep.
  const initialCurrency = payload?.moneda || 'ARS'
  // The initial value is read only at the first render, so a later payload in another currency
  // does not change the selection.
  const [currency, setCurrency] = useState(initialCurrency)
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('cascada')

  const { periodo, desde, hasta, plataforma, comercio, sociedad } = filtros
  // Both queries come from this function, so they differ only in `moneda`, and are equal while the
  // initial currency is selected. A filter that is not listed here has no effect on the request.
  const buildRequest = (moneda: string) => ({ moneda, periodo, desde, hasta, plataforma, comercio, sociedad })
  const source = useWorkspaceData({
    name: 'profitability-workspace',
    fetch: apiClient.profitabilityWorkspace,
    query: buildRequest(currency),
    initialQuery: buildRequest(initialCurrency),
    staleTime: 20_000,
    payload,
    preview,
  })
  // Comes after the hooks, which must run in every render. Outside a preview, a missing payload
  // does not end here, because the data can still come from the server.
  if (preview && !payload) return <EmptyWorkspace>{t('profit.none')}</EmptyWorkspace>

  // `find` may return undefined as far as the type checker knows, so the first tab is the
  // fallback.
  const { View } = TABS.find(({ value }) => value === tab) ?? TABS[0]
  // Undefined until there is data, in which case the tabs appear without the counts.
  const documentCounts = source.data?.fuentes
  const controls = (
    <div className="flex @4xl:flex-row flex-col @4xl:items-center gap-x-4 gap-y-1.5">
      <ViewTabs
        label={t('profit.operating_result')}
        items={TABS.map(({ value, icon }) => ({ value, icon, label: t(`profit.tab_${value}`) }))}
        value={tab}
        onChange={setTab}
      />
      {documentCounts && (
        <p className="shrink-0 px-1.5 text-caption text-muted tabular-nums">
          {t('profit.sources', {
            settlements: formatNumber(documentCounts.liquidaciones),
            invoices: formatNumber(documentCounts.facturas_emitidas),
          })}
        </p>
      )}
    </div>
  )

  return (
    <Workspace source={source}>
      <PeriodBar source={source} currency={currency} initialCurrency={initialCurrency} onCurrency={setCurrency} />
      <Overview source={source}>{(data) => <ResultFigures data={data} />}</Overview>
      <ListCard source={source} controls={controls}>
        {(data) => <View data={data} />}
      </ListCard>
    </Workspace>
  )
}
