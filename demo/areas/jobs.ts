import { randomUUID } from 'node:crypto'
import type { SyncJob } from '#core/api/platformRecords.ts'
import { isRunActive } from '#core/chat/transport.ts'
import type { Organisation } from '../accounts.ts'
import { companyOf } from '../company/company.ts'
import { fetchNews } from '../company/money/verbs.ts'
import { type Demo, type DemoContext, refuse, stateOf } from '../demo.ts'
import { later } from '../routes/timers.ts'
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

const STEP_MS = 2000

function told({ movements, sales }: ReturnType<typeof fetchNews>) {
  if (movements) return movements === 1 ? 'Trajimos 1 movimiento nuevo.' : `Trajimos ${movements} movimientos nuevos.`
  if (sales) return sales === 1 ? 'Trajimos 1 venta nueva.' : `Trajimos ${sales} ventas nuevas.`
  return 'No había datos nuevos.'
}

/** A run that takes some seconds. No platform is really asked: the sample company says what it would bring. */
export function startJob(demo: Demo, organisation: Organisation, platform: string) {
  const job: SyncJob = { id: randomUUID(), platform, status: 'queued', progress: 0, created_at: demo.now() }

  function advance() {
    if (!isRunActive(job.status)) return
    job.progress = (job.progress ?? 0) + 20
    job.status = job.progress < 100 ? 'running' : 'done'
    if (job.status === 'running') {
      job.message = 'Buscando datos nuevos…'
      later(demo, STEP_MS, advance)
    } else {
      job.message = told(fetchNews(companyOf(organisation, demo), platform))
      demo.happenings.emit('live', organisation, { tipo: 'job_done', ref: job.id })
    }
  }

  jobsOf(organisation, demo).unshift(job)
  demo.happenings.emit('live', organisation, { tipo: 'job_started', ref: job.id })
  later(demo, STEP_MS, advance)
}

export default function jobs(demo: Demo) {
  const asked = (c: DemoContext) =>
    jobsOf(c.var.session.organisation, demo).find(({ id }) => id === c.req.param('id')) ??
    refuse(404, 'Esa ejecución no existe.')

  demo.api.get('/jobs/:id', (c) => c.json(asked(c)))
  demo.api.post('/jobs/:id/cancel', (c) => {
    const job = asked(c)
    if (!isRunActive(job.status)) refuse(409, 'Esa ejecución ya terminó.')
    return c.json(Object.assign(job, { status: 'cancelled', message: null }))
  })
  demo.api.get('/jobs', (c) => c.json(jobsOf(c.var.session.organisation, demo)))
}
