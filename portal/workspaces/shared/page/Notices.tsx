import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { FailedLine } from '#kit/actions/FailedLine.tsx'
import { WayOut } from '#kit/actions/WayOut.tsx'
import { operationalTexts } from '#locale/texts/operational.ts'
import { useTexts } from '#locale/translate.ts'
import type { Reading } from './reading.ts'
import type { Writes } from './useWrites.ts'

/** How the page's last write went. While the buttons rest for an unknown outcome, the reason cannot be closed. */
export function WriteNotice({ writes }: { writes: Writes }) {
  const t = useTexts(operationalTexts)
  const { error, notice, busy, doubtful, unread } = writes
  const failure = error && (
    <>
      {error}
      {doubtful && (
        <p>
          {t('op.maybe_done')} {unread && t('op.read_first')}
          {unread && <WayOut onClick={writes.refresh}>{t('op.read_again')}</WayOut>}
        </p>
      )}
    </>
  )
  return (
    <ActionLine
      notice={notice}
      error={failure}
      busy={busy}
      dismiss={unread ? undefined : writes.dismiss}
      dismissLabel={error ? t('op.dismiss_error') : undefined}
    />
  )
}

/** Says why the tiles show no figures. */
export function FiguresFailure({ queries }: { queries: Reading[] }) {
  const t = useTexts(operationalTexts)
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
