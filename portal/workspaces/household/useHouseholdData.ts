/*
 * Keeps the month and currency of the page, fetches the workspace data for them and retains the
 * latest data received. Callers get both the live `source` and `latestData`, which outlasts the
 * gap after a change of query. Editing needs the permission in that data and is off in a preview.
 */
import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { PersonalFinanceWorkspaceData } from '#core/api/personalFinanceRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import { businessToday, monthOf } from '#locale/calendar.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'personal-finance'> {}
}

export const HOUSEHOLD_KEYS = ['personal-finance'] as const

/** The props of every view. Without `writes`, the view is read-only. */
export type ViewProps = { data: PersonalFinanceWorkspaceData; writes?: Writes }

export function useHouseholdData({ d: payload, preview }: WorkspaceProps<PersonalFinanceWorkspaceData>) {
  // The payload's own month and currency come first, so the initial query matches the data
  // delivered with it. Without a payload, the current business month and ARS apply.
  const initialQuery = { mes: payload?.mes ?? monthOf(businessToday()), moneda: payload?.moneda ?? 'ARS' }
  const [query, setQuery] = useState(initialQuery)
  const source = useWorkspaceData({
    name: 'personal-finance',
    fetch: apiClient.pfWorkspace,
    query,
    initialQuery,
    payload,
    preview,
  })

  const [latestData, setLatestData] = useState(source.data)
  // This runs during render, not in an effect, so React repeats the render before showing the
  // outdated value. Without the inequality test it would repeat endlessly.
  if (source.data && source.data !== latestData) setLatestData(source.data)

  return {
    source,
    query,
    // Merges into the previous query, so changing only `moneda` keeps the chosen `mes`.
    changeQuery: (changes: Partial<typeof query>) => setQuery((before) => ({ ...before, ...changes })),
    /**
     * The latest data, even if it belongs to the previous month or currency. Show its figures only while `source.data`
     * is defined.
     */
    latestData,
    canEdit: Boolean(latestData?.canEdit) && !preview,
  }
}

export type HouseholdData = ReturnType<typeof useHouseholdData>
