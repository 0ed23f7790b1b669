/*
 * Shows the progress card in five statuses side by side. It draws the inner component with fixed
 * jobs, so no job is fetched and the cancel button does nothing.
 */
import type { SyncJob } from '#core/api/platformRecords.ts'
import { JobProgress } from './JobProgressCard.tsx'

/**
 * The queued job has no progress, so it shows 0%.
 */
const JOBS: SyncJob[] = [
  { id: 'a', platform: 'Galicia', status: 'queued' },
  { id: 'b', platform: 'Payway', status: 'running', progress: 45, message: 'Leyendo mayo…' },
  { id: 'c', platform: 'Nacion', status: 'done', progress: 100, message: '214 movimientos nuevos' },
  { id: 'd', platform: 'ARCA', status: 'failed', progress: 20, error: 'La clave fiscal venció. Cargá la nueva.' },
  { id: 'e', platform: 'Desconocida', status: 'cancelled', progress: 60 },
]

const doNothing = () => {}

export const EveryStatus = () => (
  <div className="flex max-w-140 flex-col gap-3">
    {JOBS.map((job) => (
      <JobProgress key={job.id} job={job} onCancel={doNothing} />
    ))}
  </div>
)
