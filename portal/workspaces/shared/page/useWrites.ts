import { useQueryClient } from '@tanstack/react-query'
import { refreshKeys, type StaleKeys } from '#core/cacheKeys.ts'
import { type RunOptions, useAction } from '#kit/actions/useAction.ts'

/** The writes of one page: one at a time, one notice, and then `keys` (a constant) are read again. */
export function useWrites(keys: StaleKeys) {
  const cache = useQueryClient()
  const action = useAction()

  /** `name` tells the buttons apart. Never rejects: answers whether the write worked. */
  const run = <Result>(
    name: string,
    write: () => Promise<Result>,
    notice?: string | ((result: Result) => string),
    fallback?: string,
    more?: Pick<RunOptions<Result>, 'advice' | 'safeToRepeat' | 'refreshInBackground'>,
  ) => action.run(write, { name, notice, fallback, refresh: keys, ...more })

  return { ...action, keys, run, refresh: () => refreshKeys(cache, keys), disabled: action.busy }
}

export type Writes = ReturnType<typeof useWrites>
