/*
 * Serves the service desk's plans, subscriptions, tickets and churn alerts. Handlers get the desk
 * through `serviceDeskFor`, which checks the user's permission and then returns the lists of that
 * user's organization. The POST handlers build a whole record first and only then push it, so a
 * rejected field leaves the lists as they were. New records go at the end, which keeps the lists
 * sorted oldest first. Tickets and subscriptions are sent as rows worked out in `views.ts`, never
 * as the stored records.
 */
import { asList, asText } from '#base/values.ts'
import {
  TICKET_CHANNELS,
  TICKET_KINDS,
  TICKET_PRIORITY_LABELS,
  TICKET_STATE_LABELS,
} from '#workspaces/service-desk/labels.ts'
import { isOpenTicket, type ServicePlan } from '#workspaces/service-desk/records.ts'
import { nextId } from '../company/trade/newRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { findById, requireInteger, requireKeyOf } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { serviceDeskOf } from './serviceDesk/seed.ts'
import {
  churnAlerts,
  type Subscription,
  subscriptionRow,
  type Ticket,
  ticketRow,
  ticketRows,
} from './serviceDesk/views.ts'

export default function addServiceDeskRoutes(demo: Demo) {
  const { api } = demo
  // The permission check is the argument of the lookup, so a user without `ver_facturacion` is
  // turned away before any desk is read.
  const serviceDeskFor = (c: DemoContext) =>
    serviceDeskOf(requirePermission(c.var.session, 'ver_facturacion').organization, demo)

  api.get('/servicios-crm/planes', (c) => c.json({ planes: serviceDeskFor(c).plans }))

  api.post('/servicios-crm/planes', async (c) => {
    const { plans } = serviceDeskFor(c)
    const { body, text, required, currency } = await parseEditForm(c)
    // The discount is in basis points: 2500 means 25 %, and 10,000 is the whole price. In
    // `componentes`, a name without text becomes an empty list, which `flatMap` drops.
    const plan: ServicePlan = {
      id: nextId('plan', plans),
      codigo: required('codigo', 'el código'),
      nombre: required('nombre', 'el nombre del plan'),
      categoria: text('categoria'),
      moneda: currency(),
      precioMensualCentavos: requireInteger(body.precioMensualCentavos, 0, Infinity, 'El precio no es válido.'),
      descuentoPromoBp: requireInteger(
        body.descuentoPromoBp,
        0,
        10_000,
        'El descuento de la promoción va de 0 a 100 %.',
      ),
      mesesPromo: requireInteger(body.mesesPromo, 0, 120, 'Escribí cuántos meses dura la promoción, de 0 a 120.'),
      componentes: asList(body.componentes).flatMap((name) => asText(name) || []),
    }
    // Codes are compared without regard to case, so `higiene` clashes with `HIGIENE`. The code is
    // stored as it was typed.
    if (plans.some(({ codigo }) => codigo.toUpperCase() === plan.codigo.toUpperCase()))
      rejectRequest(409, `Ya hay un plan con el código ${plan.codigo}.`)
    plans.push(plan)
    return c.json({ plan })
  })

  // `toReversed` copies the list, so the newest come first here while the stored order stays
  // intact.
  api.get('/servicios-crm/suscripciones', (c) =>
    c.json({
      suscripciones: serviceDeskFor(c)
        .subscriptions.toReversed()
        .map((subscription) => subscriptionRow(subscription, demo)),
    }),
  )

  api.post('/servicios-crm/suscripciones', async (c) => {
    const { plans, subscriptions } = serviceDeskFor(c)
    const { body, text, required } = await parseEditForm(c)
    // The subscription holds the plan object itself, not its id, because `subscriptionRow` reads
    // the price and the promotion from it. The promotion's months count from today's date.
    const subscription: Subscription = {
      id: nextId('sus', subscriptions),
      clienteNombre: required('clienteNombre', 'el cliente'),
      clienteCuit: text('clienteCuit'),
      plan: findById(plans, body.planId, 'ese plan'),
      fechaAlta: demo.today(),
      estado: 'activa',
    }
    subscriptions.push(subscription)
    return c.json({ suscripcion: subscriptionRow(subscription, demo) })
  })

  api.get('/servicios-crm/tickets', (c) => c.json({ tickets: ticketRows(serviceDeskFor(c), demo) }))

  api.post('/servicios-crm/tickets', async (c) => {
    const { tickets } = serviceDeskFor(c)
    const { body, required } = await parseEditForm(c)
    // The number follows that of the last ticket, so the last one must also have the highest
    // number. After a ticket 1048 comes 1049, and an empty list starts at 1.
    const ticket: Ticket = {
      id: nextId('tic', tickets),
      numero: (tickets.at(-1)?.numero ?? 0) + 1,
      clienteNombre: required('clienteNombre', 'el cliente'),
      canal: requireKeyOf(TICKET_CHANNELS, body.canal, 'Elegí el canal.'),
      tipo: requireKeyOf(TICKET_KINDS, body.tipo, 'Elegí el tipo de ticket.'),
      prioridad: requireKeyOf(TICKET_PRIORITY_LABELS, body.prioridad, 'Elegí la prioridad.'),
      asunto: required('asunto', 'el asunto'),
      estado: 'abierto',
      openedAt: demo.now(),
    }
    tickets.push(ticket)
    return c.json({ ticket: ticketRow(ticket, demo) })
  })

  api.post('/servicios-crm/tickets/:id/estado', async (c) => {
    const { body } = await parseEditForm(c)
    const ticket = findById(serviceDeskFor(c).tickets, c.req.param('id'), 'ese ticket')
    // A ticket that has ended cannot change again, so its `endedAt` is not overwritten here.
    if (!isOpenTicket(ticket)) rejectRequest(409, `El ticket #${ticket.numero} ya está ${ticket.estado}.`)
    ticket.estado = requireKeyOf(TICKET_STATE_LABELS, body.estado, 'No conocemos ese estado.')
    // This second check sees the new state. Moving from one open state to another sets no end
    // time, so the ticket's time limit keeps running.
    if (!isOpenTicket(ticket)) ticket.endedAt = demo.now()
    return c.json({ ticket: ticketRow(ticket, demo) })
  })

  api.get('/servicios-crm/churn', (c) => c.json({ alertas: churnAlerts(serviceDeskFor(c), demo) }))
}
