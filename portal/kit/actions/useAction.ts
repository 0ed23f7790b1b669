import { QueryClientContext } from '@tanstack/react-query'
import { use, useCallback, useRef, useState } from 'react'
import { errorMessage } from '#core/api/errors.ts'
import { refreshKeys, type StaleKeys } from '#core/cacheKeys.ts'
import { tellOtherTabs } from '#core/otherTabs.ts'
import { queryClient } from '#core/queryClient.ts'

/** A reading that takes longer goes on by itself: it must not lock the screen. */
const LONGEST_WAIT_MS = 3000

type Outcome = { error?: string; notice?: string }

type RunOptions<Result> = {
  /** Tells several buttons apart: it is `running` while this action runs. */
  name?: string
  /** What to say once it has worked. */
  notice?: string | ((result: Result) => string | undefined)
  /** What to say when the failure brings no text of its own. */
  fallback?: string
  /**
   * What the write makes stale. It is read again after a failure too, since the server may have done the work before
   * the answer broke; the action stays busy meanwhile, so nobody acts on the old rows.
   */
  refresh?: StaleKeys
  /** The next action may begin during that reading: it depends on no row. */
  readAside?: boolean
}

/**
 * The state of what a person does on a screen, for `<ActionLine {...action} />`. `run` never rejects: it answers
 * whether the action worked. One runs at a time, so a double click never sends twice.
 */
export function useAction() {
  const cache = use(QueryClientContext) ?? queryClient
  const [running, setRunning] = useState<string>()
  const [outcome, setOutcome] = useState<Outcome>({})
  const taken = useRef(false)

  const run = useCallback(
    async <Result>(task: () => Promise<Result>, options: RunOptions<Result> = {}) => {
      if (taken.current) return false
      const { name = '', notice, fallback, refresh, readAside } = options
      taken.current = true
      setRunning(name)
      setOutcome({})
      try {
        const result = await task()
        setOutcome({ notice: typeof notice === 'function' ? notice(result) : notice })
        return true
      } catch (error) {
        setOutcome({ error: errorMessage(error, fallback) })
        return false
      } finally {
        const reading = refresh && refreshKeys(cache, refresh)
        if (refresh) tellOtherTabs()
        if (reading && !readAside) await Promise.race([reading, new Promise((end) => setTimeout(end, LONGEST_WAIT_MS))])
        taken.current = false
        setRunning(undefined)
      }
    },
    [cache],
  )
  const fail = useCallback((error: string) => setOutcome({ error }), [])
  /** For work that was done elsewhere, as in a dialog that has closed. */
  const tell = useCallback((notice: string) => setOutcome({ notice }), [])
  const dismiss = useCallback(() => setOutcome({}), [])

  return { ...outcome, busy: running !== undefined, running, run, fail, tell, dismiss }
}
