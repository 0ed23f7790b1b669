import { useDeferredValue, useMemo, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { CrmWorkspaceData } from '#core/api/crm.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import type { PipelineControls } from './pipelineRules.ts'

export function usePipelineData({ d: payload, preview }: WorkspaceProps<CrmWorkspaceData>, controls: PipelineControls) {
  const initialQuery = { moneda: payload?.moneda ?? 'ARS', owner: '', q: '' }
  const q = useDeferredValue(controls.typed.trim())
  const query = { moneda: controls.currency ?? initialQuery.moneda, owner: controls.owner, q }
  const source = useWorkspaceData({
    name: 'crm',
    fetch: apiClient.crmWorkspace,
    query,
    initialQuery,
    payload,
    preview,
  })

  const { data } = source
  const [latestData, setLatestData] = useState(data)
  if (data && data !== latestData) setLatestData(data)
  const currency = data?.moneda ?? query.moneda
  const deals = useMemo(() => data?.deals.filter((deal) => deal.currency === currency) ?? [], [data, currency])

  return {
    source,
    /**
     * The latest data, even if it belongs to previous parameters. Use it only for choices and permissions, which must
     * not disappear after an error, and never for figures.
     */
    latestData,
    /** The currency of the displayed figures. */
    currency,
    /** The deals in `currency`. */
    deals,
    canEdit: Boolean(latestData?.canEdit) && !preview,
  }
}

export type PipelineData = ReturnType<typeof usePipelineData>
