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

const keyOf = (tipo: ReconciliationType) => ['bank-kept-work', tipo] as const

/**
 * What was filtered and selected in the run, for who looks something up on another screen and comes back. It lies in the
 * cache of server data, which is emptied for another user or company.
 */
export function useSavedWork({ tipo, corrida }: RunRef) {
  const cache = useQueryClient()
  const [saved] = useState(() => cache.getQueryData<SavedWork>(keyOf(tipo)))
  return saved?.corrida === corrida ? saved : undefined
}

export function useSaveWork({ tipo, corrida }: RunRef, filtering: Filtering, selection: Selection) {
  const cache = useQueryClient()
  useEffect(() => {
    cache.setQueryDefaults(keyOf(tipo), { gcTime: Number.POSITIVE_INFINITY, structuralSharing: false })
    cache.setQueryData<SavedWork>(keyOf(tipo), { corrida, filtering, selection })
  }, [cache, tipo, corrida, filtering, selection])
}

/** Who goes back to the list of runs has done with it. */
export const discardSavedWork = (cache: QueryClient, tipo: ReconciliationType) =>
  cache.removeQueries({ queryKey: keyOf(tipo) })
