import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { ApiError, NetworkError } from '#core/api/errors.ts'
import { keyFilters, refreshKeys, type StaleKeys } from '#core/cacheKeys.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { operationalTexts } from '#locale/texts/operational.ts'
import { useTexts } from '#locale/translate.ts'
import { UnexpectedAnswer } from '../operationalApi.ts'

/** Only a refusal proves that nothing was written. */
export const leavesDoubt = (error: unknown) =>
  error instanceof NetworkError ||
  error instanceof UnexpectedAnswer ||
  (error instanceof ApiError && error.status >= 500)

const wasReadSince = (cache: QueryClient, keys: StaleKeys, moment: number) =>
  keyFilters(keys)
    .flatMap((filter) => cache.getQueryCache().findAll({ ...filter, type: 'active' }))
    .every(({ state }) => state.dataUpdatedAt >= moment)

/**
 * The writes of one page: one at a time, one notice, and then `keys` (a constant) are read again. When nobody knows
 * whether a write was done, no other leaves until all that the page shows has been read anew. Only after the write named
 * `aside` may the next begin during that reading.
 */
export function useWrites(keys: StaleKeys, aside?: string) {
  const t = useTexts(operationalTexts)
  const cache = useQueryClient()
  const action = useAction()
  const [doubtful, setDoubtful] = useState(false)
  const [unreadSince, setUnreadSince] = useState<number>()
  const unread = unreadSince !== undefined
  const maybeDone = useRef(new Set<string>())

  useEffect(() => {
    if (unreadSince === undefined) return
    const look = () => {
      if (wasReadSince(cache, keys, unreadSince)) setUnreadSince(undefined)
    }
    look()
    // The cache also reports while another component is being drawn.
    return cache.getQueryCache().subscribe(() => queueMicrotask(look))
  }, [cache, keys, unreadSince])

  /** `name` tells the buttons apart. Never rejects: answers whether the write worked. */
  async function run<Result>(
    name: string,
    write: () => Promise<Result>,
    notice?: string | ((result: Result) => string),
    fallback?: string,
  ) {
    if (unread) return false
    async function watched() {
      setDoubtful(false)
      try {
        const result = await write()
        maybeDone.current.delete(name)
        return result
      } catch (error) {
        if (leavesDoubt(error)) {
          maybeDone.current.add(name)
          setDoubtful(true)
          setUnreadSince(Date.now())
        }
        // Its own text asks for another try, which is the wrong advice here.
        throw error instanceof NetworkError ? new Error(t('op.no_answer')) : error
      }
    }
    return action.run(watched, { name, notice, fallback, refresh: keys, readAside: name === aside })
  }

  /** For a form, which still holds what it sent: a payment whose answer was lost must not be made twice by a mere click. */
  async function maySend(name: string) {
    if (!maybeDone.current.has(name)) return true
    return confirmDialog({ title: t('op.repeat_title'), message: t('op.repeat_message'), confirm: t('op.repeat') })
  }

  /** For a failure that the page finds by itself, before anything is sent. */
  function fail(message: string) {
    setDoubtful(unread)
    action.fail(message)
  }

  const refresh = () => refreshKeys(cache, keys)
  return { ...action, keys, run, maySend, fail, refresh, doubtful, unread, resting: action.busy || unread }
}

export type Writes = ReturnType<typeof useWrites>
