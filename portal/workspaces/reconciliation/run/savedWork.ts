import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import type { Names } from '#core/cacheKeys.ts'
import type { RunRef } from '../queries.ts'
import type { Selection } from '../selection/useSelection.ts'
import type { Filtering } from './useMovementPages.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'bank-kept-work'> {}
}

type SavedWork = { corrida: string; filtering: Filtering; selection: Selection }

const savedWorkKey = (tipo: ReconciliationType) => ['bank-kept-work', tipo] as const

/**
 * Returns the filters and the selection that the user left in this run before visiting another page. They are stored in
 * the query cache, which is cleared when the user or company changes.
 */
export function useSavedWork({ tipo, corrida }: RunRef) {
  const cache = useQueryClient()
  const [saved] = useState(() => cache.getQueryData<SavedWork>(savedWorkKey(tipo)))
  return saved?.corrida === corrida ? saved : undefined
}

export function useSaveWork({ tipo, corrida }: RunRef, filtering: Filtering, selection: Selection) {
  const cache = useQueryClient()
  useEffect(() => {
    cache.setQueryDefaults(savedWorkKey(tipo), { gcTime: Number.POSITIVE_INFINITY, structuralSharing: false })
    cache.setQueryData<SavedWork>(savedWorkKey(tipo), { corrida, filtering, selection })
  }, [cache, tipo, corrida, filtering, selection])
}

/** Discards the saved filters and selection when the user returns to the dashboard. */
export const discardSavedWork = (cache: QueryClient, tipo: ReconciliationType) =>
  cache.removeQueries({ queryKey: savedWorkKey(tipo) })
