import { useQueryClient } from '@tanstack/react-query'
import { refetchAfterWrite, type StaleKeys } from '#core/cacheKeys.ts'
import { type RunOptions, useAction } from '#kit/actions/useAction.ts'

/**
 * Runs the writes of a page one at a time and keeps the message about the last one. Refetches `keys` after each write.
 * Pass a constant for `keys`, because a new array would re-render the page's assistant.
 */
export function useWrites(keys: StaleKeys) {
  const cache = useQueryClient()
  const action = useAction()

  /** Runs a write. `name` identifies its button. Never rejects; resolves to whether the write succeeded. */
  const run = <Result>(
    name: string,
    write: () => Promise<Result>,
    notice?: string | ((result: Result) => string),
    fallback?: string,
    options?: Pick<RunOptions<Result>, 'advice' | 'safeToRepeat' | 'refresh' | 'refreshInBackground'>,
  ) => action.run(write, { name, notice, fallback, refresh: keys, ...options })

  return { ...action, keys, run, refresh: () => refetchAfterWrite(cache, keys) }
}

export type Writes = ReturnType<typeof useWrites>
