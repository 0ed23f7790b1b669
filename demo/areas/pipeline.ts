import { randomUUID } from 'node:crypto'
import type { Demo, DemoContext } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { customerTimeline } from './pipeline/customerTimeline.ts'
import { pipelineOf } from './pipeline/seed.ts'
import { crmWorkspace } from './pipeline/views.ts'
import { activityFields, activityNamed, dealFields, dealNamed } from './pipeline/writes.ts'
import { writeRequest } from './stock/requests.ts'

export default function salesPipeline(demo: Demo) {
  const { api } = demo
  const changing = async (c: DemoContext) => ({
    ...(await writeRequest(demo, c)),
    pipeline: pipelineOf(c.var.session.organisation, demo),
  })
  const fresh = () => ({ id: randomUUID(), createdOn: demo.today() })

  api.get('/crm/workspace', (c) =>
    c.json(crmWorkspace(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
  )

  api.get('/crm/customers/:id/timeline', (c) =>
    c.json(customerTimeline(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion')), c.req.param('id'))),
  )

  api.post('/crm/deals', async (c) => {
    const { trade, pipeline, body } = await changing(c)
    const deal = { ...dealFields(trade, body), ...fresh(), archived: false }
    pipeline.deals.push(deal)
    return c.json({ id: deal.id })
  })

  api.patch('/crm/deals/:id', async (c) => {
    const { trade, pipeline, body } = await changing(c)
    const deal = dealNamed(pipeline, c.req.param('id'))
    Object.assign(deal, dealFields(trade, body, deal))
    return c.json({ ok: true })
  })

  api.delete('/crm/deals/:id', async (c) => {
    dealNamed((await changing(c)).pipeline, c.req.param('id')).archived = true
    return c.json({ ok: true })
  })

  api.post('/crm/activities', async (c) => {
    const { trade, pipeline, body } = await changing(c)
    const activity = { ...activityFields(trade, pipeline, body), ...fresh() }
    pipeline.activities.push(activity)
    return c.json({ id: activity.id })
  })

  api.patch('/crm/activities/:id', async (c) => {
    const { trade, pipeline, body } = await changing(c)
    const activity = activityNamed(pipeline, c.req.param('id'))
    Object.assign(activity, activityFields(trade, pipeline, body, activity))
    return c.json({ ok: true })
  })

  api.delete('/crm/activities/:id', async (c) => {
    const { pipeline } = await changing(c)
    pipeline.activities.splice(pipeline.activities.indexOf(activityNamed(pipeline, c.req.param('id'))), 1)
    return c.json({ ok: true })
  })
}
