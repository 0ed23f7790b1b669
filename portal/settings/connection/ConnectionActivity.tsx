/*
 * Lists the runs of one platform, taken from the polled query for all jobs, so new runs appear by
 * themselves.
 */
import { useQuery } from '@tanstack/react-query'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { polledJobsQuery } from '../connections/queries.ts'
import { ListedRun } from '../jobs/ListedRun.tsx'

const MAX_RUNS_SHOWN = 10

export function ConnectionActivity({ platform }: { platform: string }) {
  const t = useTexts(connectionTexts)
  // Filters before cutting, so that runs of other platforms don't use up the limit. If 12 of 30
  // jobs match, the first 10 of those 12 are shown.
  const select = (jobs: SyncJob[]) => jobs.filter((job) => job.platform === platform).slice(0, MAX_RUNS_SHOWN)
  return (
    <ScreenState query={useQuery({ ...polledJobsQuery, select })} empty={t('conn.no_runs')}>
      {(jobs) => jobs.map((job) => <ListedRun key={job.id} job={job} />)}
    </ScreenState>
  )
}
