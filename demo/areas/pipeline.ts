/*
 * Registers the CRM routes of the demo: two reads that need the billing permission, and the writes
 * for deals and activities. A write first goes through `parseWrite`, then the parsers check the
 * body, and only then is the pipeline in memory changed. The reads build their answer from that
 * same pipeline, so they show a change at once.
 */
import { randomUUID } from 'node:crypto'
import type { Demo, DemoContext } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { customerTimeline } from './pipeline/customerTimeline.ts'
import { pipelineOf } from './pipeline/seed.ts'
import { crmWorkspace } from './pipeline/views.ts'
import { findActivity, findDeal, parseActivity, parseDeal } from './pipeline/writes.ts'
import { parseWriteRequest } from './stock/requests.ts'

export default function addSalesPipelineRoutes(demo: Demo) {
  const { api } = demo
  const parseWrite = async (c: DemoContext) => ({
    ...(await parseWriteRequest(demo, c)),
    pipeline: pipelineOf(c.var.session.organization, demo),
  })
  // A function, so that each record gets its own id and the current day. New records are pushed at
  // the end, which keeps the lists sorted oldest first.
  const newRecordFields = () => ({ id: randomUUID(), createdOn: demo.today() })

  api.get('/crm/workspace', (c) =>
    c.json(crmWorkspace(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
  )

  api.get('/crm/customers/:id/timeline', (c) =>
    c.json(customerTimeline(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion')), c.req.param('id'))),
  )

  api.post('/crm/deals', async (c) => {
    const { trade, pipeline, body } = await parseWrite(c)
    const deal = { ...parseDeal(trade, body), ...newRecordFields(), archived: false }
    pipeline.deals.push(deal)
    return c.json({ id: deal.id })
  })

  api.patch('/crm/deals/:id', async (c) => {
    const { trade, pipeline, body } = await parseWrite(c)
    const deal = findDeal(pipeline, c.req.param('id'))
    // `parseDeal` either returns a full set of checked fields or rejects, so a bad request changes
    // nothing. The object itself is kept because activities refer to it.
    Object.assign(deal, parseDeal(trade, body, deal))
    return c.json({ ok: true })
  })

  api.delete('/crm/deals/:id', async (c) => {
    // The deal is only marked, since its activities still read their title and customer from it.
    // `findDeal` skips archived deals, so a second delete gets a 404.
    findDeal((await parseWrite(c)).pipeline, c.req.param('id')).archived = true
    return c.json({ ok: true })
  })

  api.post('/crm/activities', async (c) => {
    const { trade, pipeline, body } = await parseWrite(c)
    const activity = { ...parseActivity(trade, pipeline, body), ...newRecordFields() }
    pipeline.activities.push(activity)
    return c.json({ id: activity.id })
  })

  api.patch('/crm/activities/:id', async (c) => {
    const { trade, pipeline, body } = await parseWrite(c)
    const activity = findActivity(pipeline, c.req.param('id'))
    Object.assign(activity, parseActivity(trade, pipeline, body, activity))
    return c.json({ ok: true })
  })

  api.delete('/crm/activities/:id', async (c) => {
    const { pipeline } = await parseWrite(c)
    // Activities are really removed from the list, unlike deals.
    pipeline.activities.splice(pipeline.activities.indexOf(findActivity(pipeline, c.req.param('id'))), 1)
    return c.json({ ok: true })
  })
}
