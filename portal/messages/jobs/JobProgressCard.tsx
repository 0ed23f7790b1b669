/*
 * Shows how far a job has come and lets the user cancel it while it is active. The outer component
 * fetches the job and chooses between the fetched state and the one its parent already has; the
 * inner one just draws the job it is given, so it also works without a server. A cancellation goes
 * to the server and then refreshes the lists of jobs.
 */
import { useQuery } from '@tanstack/react-query'
import { clamp } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { isRunActive } from '#core/chat/transport.ts'
import { PlatformLogo } from '#core/platforms/PlatformTile.tsx'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { JobStatusPill } from '#core/ui/Pill.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'
import { jobQuery } from './jobQuery.ts'

/**
 * Statuses without an entry give undefined, which leaves the tone to the progress bar.
 */
const PROGRESS_BAR_TONES: Partial<Record<SyncJob['status'], 'bad' | 'ok'>> = { failed: 'bad', done: 'ok' }

/**
 * Draws one state of a job. An error takes the place of the message, and the cancel button appears
 * just while the job is active. With neither, the bottom row is empty and hidden.
 */
export function JobProgress({ job, onCancel }: { job: SyncJob; onCancel: () => void }) {
  const t = useTexts(commonTexts)
  const name = usePlatformName()(job.platform)
  // Missing progress counts as 0, and values outside the range are cut off: 45.6 shows as 46%, 130
  // as 100%.
  const progress = Math.round(clamp(job.progress ?? 0, 0, 100))
  return (
    <Card className="flex flex-col gap-3 p-4">
      <CardHeader className="items-center">
        <PlatformLogo platform={job.platform} size={30} />
        <CardTitle>{name}</CardTitle>
        <JobStatusPill status={job.status} lang={t.language} />
        <span className="figures ml-auto text-compact text-muted">{progress}%</span>
      </CardHeader>
      <ProgressBar label={name} done={progress} tone={PROGRESS_BAR_TONES[job.status]} />
      <div className="flex items-center justify-between gap-3 empty:hidden">
        {(job.error || job.message) && <p className="wrap-anywhere text-muted text-note">{job.error || job.message}</p>}
        {isRunActive(job.status) && (
          <ActionButton type="button" size="sm" onClick={onCancel} className="ml-auto">
            {t('c.cancelar_accion')}
          </ActionButton>
        )}
      </div>
    </Card>
  )
}

/**
 * The progress of a job. Shows `listed` until the newest state has been fetched. If `listed` has already
 * ended, no newer state is needed.
 */
export function JobProgressCard({ id, listed }: { id: string; listed?: SyncJob }) {
  const { data } = useQuery(jobQuery(id))
  // An ended `listed` wins even over fetched data, which may be an older state from the cache.
  // Otherwise the fetched state wins: with `listed` at 40% and `data` at 55%, the card shows 55%.
  const job = listed && !isRunActive(listed.status) ? listed : (data ?? listed)
  const { run } = useAction()
  // Without a listed job, nothing is drawn until the first fetch succeeds.
  if (!job) return null
  // Refetch the lists of jobs after a cancellation, since the server sends no event.
  const cancel = () => run(() => apiClient.cancelJob(id), { refresh: ['jobs'] })
  return <JobProgress job={job} onCancel={cancel} />
}
