import type { InvoiceSchedule } from '#core/api/invoicing/recurringRecords.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import type { Demo } from '../../../demo.ts'
import { findById, parseBody, requireDay, requireOneOf } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { parseName } from '../bulk/parseName.ts'
import { findBaseInvoice, type Schedule, schedulesOf } from '../bulk/recurring.ts'
import { recipientRecordOf } from '../delivery.ts'
import { type InvoicingContext, invoicingContext } from '../invoicingContext.ts'
import { requireConfirmation } from '../mailInput.ts'
import { automaticMailOf } from '../senders.ts'

export default function addInvoiceScheduleRoutes(demo: Demo) {
  const visible = ({ company, scope }: InvoicingContext) =>
    schedulesOf(company, demo).filter(({ base }) => scope.matches(base))
  const scheduleView = ({ base, ...schedule }: Schedule): InvoiceSchedule => ({
    ...schedule,
    autoSend: automaticMailOf(base.issuer, demo).autoSend,
    hasRecipient: Boolean(recipientRecordOf(base, demo).recipient),
  })

  demo.api.get('/invoicing/schedules', (c) => c.json(visible(invoicingContext(demo, c)).map(scheduleView)))

  demo.api.post('/invoicing/schedules', async (c) => {
    const context = invoicingContext(demo, c, 'automatizar')
    const sent = await parseBody(c)
    const autoEmit = sent.autoEmit === true
    if (autoEmit) {
      requirePermission(context.session, 'emitir_facturas')
      requireConfirmation(sent)
    }
    const all = schedulesOf(context.company, demo)
    const schedule: Schedule = {
      id: nextId('programada', all),
      name: parseName(sent.name),
      active: true,
      autoEmit,
      base: findBaseInvoice(context, sent.invoiceId),
      frequency: requireOneOf(['weekly', 'monthly', 'yearly'], sent.frequency, 'Elegí la frecuencia.'),
      nextDate: requireDay(sent.nextDate),
    }
    all.unshift(schedule)
    return c.json(scheduleView(schedule))
  })

  demo.api.patch('/invoicing/schedules/:id', async (c) => {
    const context = invoicingContext(demo, c, 'automatizar')
    const active = (await parseBody(c)).active === true
    const schedule = findById(visible(context), c.req.param('id'), 'esa programación')
    if (active && schedule.autoEmit) requirePermission(context.session, 'emitir_facturas')
    return c.json(scheduleView(Object.assign(schedule, { active })))
  })
}
