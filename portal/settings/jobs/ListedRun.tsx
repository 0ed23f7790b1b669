import { joinWithDots } from '#base/text.ts'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { describeRunParams, formatDateTime } from '#locale/formatDates.ts'
import { useLanguage } from '#locale/language.ts'
import { JobProgressCard } from '#messages/jobs/JobProgressCard.tsx'

/** A run's card, with its start time and parameters below. */
export function ListedRun({ job }: { job: SyncJob }) {
  const language = useLanguage()
  return (
    <div className="grid min-w-0 grid-cols-1 grid-rows-[1fr_auto]">
      <ErrorBoundary>
        <JobProgressCard id={job.id} listed={job} />
      </ErrorBoundary>
      <p className="figures mt-1.5 px-4 text-caption text-muted">
        {joinWithDots(job.created_at && formatDateTime(job.created_at), describeRunParams(job.params, language))}
      </p>
    </div>
  )
}
