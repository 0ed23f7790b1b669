import type { InvoiceSchedule } from '#core/api/invoicing/recurringRecords.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import type { Demo } from '../../../demo.ts'
import { findById, parseBody, requireDay, requireOneOf } from '../../../routes/requestValues.ts'
import { requirePermission } from '../../../routes/requirePermission.ts'
import { baseInvoice, type Schedule, schedulesOf } from '../bulk/recurring.ts'
import { sentName } from '../bulk/sentTerms.ts'
import { addresseeOf } from '../delivery.ts'
import { checkConfirmed } from '../mailInput.ts'
import { type Office, officeOf } from '../office.ts'
import { automaticMailOf } from '../senders.ts'

export default function schedules(demo: Demo) {
  const visible = ({ company, scope }: Office) => schedulesOf(company, demo).filter(({ base }) => scope.matches(base))
  const viewOf = ({ base, ...schedule }: Schedule): InvoiceSchedule => ({
    ...schedule,
    autoSend: automaticMailOf(base.issuer, demo).autoSend,
    hasRecipient: Boolean(addresseeOf(base, demo).recipient),
  })

  demo.api.get('/invoicing/schedules', (c) => c.json(visible(officeOf(demo, c)).map(viewOf)))

  demo.api.post('/invoicing/schedules', async (c) => {
    const office = officeOf(demo, c, 'automatizar')
    const sent = await parseBody(c)
    const autoEmit = sent.autoEmit === true
    if (autoEmit) {
      requirePermission(office.session, 'emitir_facturas')
      checkConfirmed(sent)
    }
    const all = schedulesOf(office.company, demo)
    const schedule: Schedule = {
      id: nextId('programada', all),
      name: sentName(sent.name),
      active: true,
      autoEmit,
      base: baseInvoice(office, sent.invoiceId),
      frequency: requireOneOf(['weekly', 'monthly', 'yearly'], sent.frequency, 'Elegí la frecuencia.'),
      nextDate: requireDay(sent.nextDate),
    }
    all.unshift(schedule)
    return c.json(viewOf(schedule))
  })

  demo.api.patch('/invoicing/schedules/:id', async (c) => {
    const office = officeOf(demo, c, 'automatizar')
    const active = (await parseBody(c)).active === true
    const schedule = findById(visible(office), c.req.param('id'), 'esa programación')
    if (active && schedule.autoEmit) requirePermission(office.session, 'emitir_facturas')
    return c.json(viewOf(Object.assign(schedule, { active })))
  })
}
