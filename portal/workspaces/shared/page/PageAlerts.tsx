/*
 * Turns the state of a page's writes and queries into message lines. Neither component keeps
 * state: one passes on the outcome held in `writes`, the other picks out the failed queries and
 * offers to fetch them again.
 */
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { operationalTexts } from '#locale/texts/operational.ts'
import { useTexts } from '#locale/translate.ts'
import type { QueryState } from './queryState.ts'
import type { Writes } from './useWrites.ts'

/** Shows the result of the page's last write. */
export function WriteResultAlert({ writes }: { writes: Writes }) {
  const t = useTexts(operationalTexts)
  const { error, notice, busy } = writes
  return (
    <ActionLine
      notice={notice}
      error={error}
      busy={busy}
      dismiss={writes.dismiss}
      dismissLabel={error ? t('op.dismiss_error') : undefined}
    />
  )
}

/** Shows the error if the figures of the tiles could not be fetched. */
export function FiguresFailure({ queries }: { queries: QueryState[] }) {
  const t = useTexts(operationalTexts)
  // A query being fetched again is left out, so its error disappears during a retry and returns
  // only if that fails too.
  const failed = queries.filter(({ error, isFetching }) => error && !isFetching)
  if (!failed[0]) return null
  return (
    <FailedLine
      lead={t('op.figures_failed')}
      error={failed[0].error}
      onRetry={() => Promise.all(failed.map(({ refetch }) => refetch()))}
    />
  )
}
