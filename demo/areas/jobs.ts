import type { SyncJob } from '#core/api/platformRecords.ts'
import type { Organisation } from '../accounts.ts'
import { type Demo, stateOf } from '../demo.ts'
import { platformsOf } from './platforms.ts'

/** Newest first. At the start: this morning's run of each connected platform. */
export const jobsOf = stateOf((organisation: Organisation, demo): SyncJob[] =>
  platformsOf(organisation, demo)
    .filter(({ conectada }) => conectada)
    .map(({ platform }) => ({
      id: `daily-${platform}`,
      platform,
      status: 'done',
      progress: 100,
      created_at: Math.min(demo.now(), Date.parse(`${demo.today()}T06:00:00-03:00`)),
    })),
)

export default function jobs(demo: Demo) {
  demo.api.get('/jobs', (c) => c.json(jobsOf(c.var.session.organisation, demo)))
}
