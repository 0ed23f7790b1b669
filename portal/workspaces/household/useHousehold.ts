/*
 * Holds the chosen month and currency, loads the matching workspace data and remembers the last
 * data that arrived. While a new query has no data yet, `known` keeps the previous answer, so
 * `canEdit` does not drop to false in between.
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

export function useHousehold({ d: payload, preview }: WorkspaceProps<PersonalFinanceWorkspaceData>) {
  // Computed on every render, but `useState` reads it only on the first one, so a later payload
  // does not reset the user's choice.
  const start = { mes: payload?.mes ?? monthOf(businessToday()), moneda: payload?.moneda ?? 'ARS' }
  const [query, setQuery] = useState(start)
  const source = useWorkspaceData({
    name: 'personal-finance',
    fetch: apiClient.pfWorkspace,
    query,
    initialQuery: start,
    payload,
    preview,
  })

  const [known, setKnown] = useState(source.data)
  // Setting state during render makes React render again at once. The comparison ends that cycle,
  // and the first test keeps undefined data from erasing the remembered one.
  if (source.data && source.data !== known) setKnown(source.data)

  return {
    source,
    query,
    choose: (some: Partial<typeof query>) => setQuery((before) => ({ ...before, ...some })),
    /**
     * The latest data, even if it belongs to previous parameters. Show its figures only while `source.data` is defined.
     */
    known,
    canEdit: Boolean(known?.canEdit) && !preview,
  }
}

export type Household = ReturnType<typeof useHousehold>
