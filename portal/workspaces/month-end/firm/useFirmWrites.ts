import { useCallback, useMemo, useState } from 'react'
import { errorMessage } from '#core/api/errors.ts'
import type { StaleKeys } from '#core/cacheKeys.ts'
import { useAction } from '#kit/actions/useAction.ts'

type Outcome = { notice?: string; error?: string }
export type ShowOutcome = (outcome: Outcome | ((before: Outcome) => Outcome)) => void

/** Keeps the result of the last action. The page shows all results in the same place. */
export const useLastActionResult = () => useState<Outcome>({})

type Write<Result> = { send: () => Promise<Result>; notice?: (result: Result) => string; refresh?: StaleKeys }

/**
 * Runs one kind of write, such as invitations. While a write is running, only the buttons of the same kind are
 * disabled.
 */
export function useFirmWrites(showOutcome: ShowOutcome, fallback = 'No pudimos completar la operación.') {
  const { run: runAction, running, busy } = useAction()

  const run = useCallback(
    <Result>(name: string, { send, notice, refresh }: Write<Result>) =>
      runAction(
        async () => {
          try {
            const result = await send()
            if (notice) showOutcome({ notice: notice(result) })
            // Keep an earlier success message. Removing it would move the content of the page under the pointer.
            else showOutcome((before) => (before.error ? {} : before))
          } catch (error) {
            showOutcome({ error: errorMessage(error, fallback) })
            throw error
          }
        },
        { name, refresh },
      ),
    [runAction, showOutcome, fallback],
  )

  return useMemo(() => ({ run, running, busy }), [run, running, busy])
}

export type FirmWrites = ReturnType<typeof useFirmWrites>
