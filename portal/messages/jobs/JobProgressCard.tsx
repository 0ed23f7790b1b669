import { useQuery } from '@tanstack/react-query'
import { clamp } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { isNotFound } from '#core/api/errors.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { isRunActive } from '#core/chat/transport.ts'
import { PlatformLogo } from '#core/platforms/PlatformTile.tsx'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { JobStatusPill } from '#core/ui/Pill.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { jobQuery } from './jobQuery.ts'

const PROGRESS_BAR_TONES: Partial<Record<SyncJob['status'], 'bad' | 'ok'>> = { failed: 'bad', done: 'ok' }

export function JobProgress({ job, problem, onCancel }: { job: SyncJob; problem?: string; onCancel: () => void }) {
  const t = useTexts(commonTexts)
  const name = usePlatformName()(job.platform)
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
      <ActionLine error={problem} />
    </Card>
  )
}

/**
 * The progress of a job. `listed` is the job's record from a list that the caller has already fetched. The card shows
 * this record if the job has ended according to it, or until the job itself has been fetched.
 */
export function JobProgressCard({ id, listed }: { id: string; listed?: SyncJob }) {
  const t = useTexts(connectionTexts)
  const { data, error } = useQuery(jobQuery(id))
  const job = listed && !isRunActive(listed.status) ? listed : (data ?? listed)
  const cancelling = useAction()
  if (isNotFound(error)) return <ActionLine error={t('conn.job_gone')} />
  const unread = error ? t('conn.job_unread') : undefined
  if (!job) return <ActionLine error={unread} />
  const problem = isRunActive(job.status) ? (cancelling.error ?? unread) : undefined
  // Refetch the lists, since there is no live event for a cancellation.
  const cancel = () => cancelling.run(() => apiClient.cancelJob(id), { refresh: ['jobs'] })
  return <JobProgress job={job} problem={problem} onCancel={cancel} />
}
