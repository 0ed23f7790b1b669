import { listIn, recordIn } from '#core/api/responseChecks.ts'
import { appliedIfFound, createOperationalApi, path } from '../shared/operationalApi.ts'
import type {
  ChurnAlert,
  NewPlan,
  NewSubscription,
  NewTicket,
  ServicePlan,
  ServiceSubscription,
  ServiceTicket,
} from './records.ts'

const { get, post } = createOperationalApi(path`/servicios-crm`)

const ticketResponse = recordIn<ServiceTicket>('ticket')
const fetchTickets = (signal?: AbortSignal) => get(path`/tickets`, listIn<ServiceTicket>('tickets'), { signal })

export const serviciosCrmApi = {
  planes: (signal?: AbortSignal) => get(path`/planes`, listIn<ServicePlan>('planes'), { signal }),
  guardarPlan: (plan: NewPlan) => post(path`/planes`, plan, recordIn<ServicePlan>('plan')),

  suscripciones: (signal?: AbortSignal) =>
    get(path`/suscripciones`, listIn<ServiceSubscription>('suscripciones'), { signal }),
  crearSuscripcion: (subscription: NewSubscription) =>
    post(path`/suscripciones`, subscription, recordIn<ServiceSubscription>('suscripcion')),

  tickets: fetchTickets,
  crearTicket: (ticket: NewTicket) => post(path`/tickets`, ticket, ticketResponse),
  actualizarTicket: (id: string, estado: ServiceTicket['estado']) =>
    post(
      path`/tickets/${id}/estado`,
      { estado },
      ticketResponse,
      appliedIfFound(fetchTickets, (ticket) => ticket.id === id && ticket.estado === estado),
    ),

  churn: (signal?: AbortSignal) => get(path`/churn`, listIn<ChurnAlert>('alertas'), { signal }),
}
