import type { SyncJob } from '#core/api/platformRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { JobStatusPill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDateTime } from '#locale/formatDates.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'

export function JobRunsList({ jobs }: { jobs: SyncJob[] }) {
  const t = useTexts(widgetTexts)
  const nameOf = usePlatformName()
  if (!jobs.length) return <EmptyState className="h-full">{t('w.no_runs')}</EmptyState>
  return (
    <ul className="divide-y divide-line/60 text-compact">
      {jobs.map(({ id, platform, status, error, message, created_at }) => (
        <li key={id} className="flex @max-lg:flex-wrap items-center gap-x-2.5 gap-y-1 py-2">
          <PlatformName name={nameOf(platform)} size={18} className="shrink-0 font-semibold" />
          <JobStatusPill status={status} lang={t.language} />
          <span
            title={error || message || undefined}
            className="@max-lg:order-last min-w-0 flex-1 @max-lg:basis-full truncate text-muted"
          >
            {error || message}
          </span>
          <span className="figures ml-auto text-caption text-muted">{formatDateTime(created_at)}</span>
        </li>
      ))}
    </ul>
  )
}
