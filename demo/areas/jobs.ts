import { randomUUID } from 'node:crypto'
import { asRecord, asText } from '#base/values.ts'
import type { JobSchedule, SyncJob } from '#core/api/platformRecords.ts'
import { isRunActive } from '#core/chat/transport.ts'
import type { Organization } from '../accounts.ts'
import { companyOf } from '../company/company.ts'
import { createBankAccount, fetchPlatformData } from '../company/money/actions.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { runAfter } from '../routes/timers.ts'
import { platformAccessOf } from './connections/accesses.ts'
import { findReader, READER_FAILURE, recordReaderRun } from './connections/readers.ts'
import { platformsOf } from './platforms.ts'

/** Newest first. The list starts with this morning's run of each connected platform. */
export const jobsOf = statePerOwner((organization: Organization, demo): SyncJob[] =>
  platformsOf(organization, demo)
    .filter(({ conectada }) => conectada)
    .map(({ platform, creado_por_brivok }) => ({
      id: `daily-${platform}`,
      platform,
      ...(creado_por_brivok
        ? { status: 'failed', progress: 40, error: READER_FAILURE }
        : { status: 'done', progress: 100, message: 'Terminó sin errores.' }),
      created_at: Math.min(demo.now(), Date.parse(`${demo.today()}T06:00:00-03:00`)),
    })),
)

const schedulesOf = statePerOwner(({ sample }: Organization): JobSchedule[] =>
  sample
    ? [
        { id: 'prog-payway', platform: 'PrismaStandard', hour: 6, days_back: 7, params: '{"dias_futuros":15}' },
        { id: 'prog-presea', platform: 'Presea', hour: 6, days_back: 3, params: '{}', last_error: READER_FAILURE },
      ]
    : [],
)

const STEP_MS = 2000

function describeNewData({ movements, sales }: ReturnType<typeof fetchPlatformData>) {
  if (movements) return movements === 1 ? 'Trajimos 1 movimiento nuevo.' : `Trajimos ${movements} movimientos nuevos.`
  if (sales) return sales === 1 ? 'Trajimos 1 venta nueva.' : `Trajimos ${sales} ventas nuevas.`
  return 'No había datos nuevos.'
}

/** Starts a run that takes some seconds. No platform is contacted: the new data comes from the sample company. */
export function startJob(demo: Demo, organization: Organization, platform: string, requestedParams: object = {}) {
  const params = JSON.stringify(requestedParams)
  const job: SyncJob = { id: randomUUID(), platform, params, status: 'queued', progress: 0, created_at: demo.now() }

  function advance() {
    if (!isRunActive(job.status)) return
    job.progress = (job.progress ?? 0) + 20
    job.status = job.progress < 100 ? 'running' : 'done'
    if (job.status === 'running') {
      job.message = 'Buscando datos nuevos…'
      runAfter(demo, STEP_MS, advance)
      return
    }
    const error = recordReaderRun(demo, organization, platform)
    const company = companyOf(organization, demo)
    const { kind, nombre = platform } =
      platformsOf(organization, demo).find((known) => known.platform === platform) ?? {}
    if (!error && kind === 'bank') createBankAccount(company, platform, nombre)
    if (error) Object.assign(job, { status: 'failed', error, message: null })
    else job.message = describeNewData(fetchPlatformData(company, platform))
    demo.events.emit('live', organization, { tipo: error ? 'job_failed' : 'job_done', ref: job.id })
  }

  jobsOf(organization, demo).unshift(job)
  demo.events.emit('live', organization, { tipo: 'job_started', ref: job.id })
  runAfter(demo, STEP_MS, advance)
  return job
}

/** Returns why the platform cannot be read now, or undefined if it can. */
export function reasonNotToRun(demo: Demo, organization: Organization, code: string) {
  const platform = platformsOf(organization, demo).find(({ platform }) => platform === code)
  if (!platform?.conectada) return 'Antes de buscar datos, conectá ese banco, tarjeta o plataforma.'
  if (platform.credentials.length && !platformAccessOf(demo, organization, code).confirmados)
    return 'Antes confirmá los sitios en la pestaña Conexión.'
  if (findReader(demo, organization, code)?.activo === false) return 'Esta conexión está en pausa.'
}

export default function addSyncJobRoutes(demo: Demo) {
  const findJob = (c: DemoContext) =>
    jobsOf(c.var.session.organization, demo).find(({ id }) => id === c.req.param('id')) ??
    rejectRequest(404, 'Esa actualización ya no existe.')

  demo.api.get('/jobs/:id', (c) => c.json(findJob(c)))
  demo.api.post('/jobs/:id/cancel', (c) => {
    const job = findJob(c)
    if (!isRunActive(job.status)) rejectRequest(409, 'Esa actualización ya terminó.')
    return c.json(Object.assign(job, { status: 'cancelled', message: null }))
  })
  demo.api.get('/jobs', (c) => c.json(jobsOf(c.var.session.organization, demo)))
  demo.api.post('/jobs', async (c) => {
    const { organization } = c.var.session
    const body = await parseBody(c)
    const params = asRecord(body.params)
    const obstacle = reasonNotToRun(demo, organization, asText(body.platform))
    if (obstacle) rejectRequest(409, obstacle)
    if (params.hasta && asText(params.desde) > asText(params.hasta))
      rejectRequest(400, 'El período termina antes de empezar. Revisá las fechas.')
    return c.json({ job_id: startJob(demo, organization, asText(body.platform), params).id })
  })

  function requestedSchedule(c: DemoContext) {
    const all = schedulesOf(requirePermission(c.var.session, 'automatizar').organization, demo)
    return {
      all,
      one:
        all.find(({ id }) => id === c.req.param('id')) ??
        rejectRequest(404, 'Esa actualización automática ya no existe.'),
    }
  }
  demo.api.get('/schedules', (c) => c.json(schedulesOf(c.var.session.organization, demo)))
  demo.api.patch('/schedules/:id', async (c) =>
    c.json(Object.assign(requestedSchedule(c).one, { params: JSON.stringify(asRecord((await parseBody(c)).params)) })),
  )
  demo.api.delete('/schedules/:id', (c) => {
    const { all, one } = requestedSchedule(c)
    all.splice(all.indexOf(one), 1)
    return c.json({ ok: true })
  })
}
