/*
 * Turns the stored records of a service desk into the rows and alerts that the routes send. The
 * records hold only plain facts such as times and plans; lateness, remaining promotion, current
 * price and churn score are worked out from the demo's clock at each request. `churnAlerts` builds
 * on the rows of the other functions, so an alert agrees with the lists. Nothing here changes the
 * desk.
 */
import { foldForSearch } from '#base/text.ts'
import { HOUR_MS } from '#locale/calendar.ts'
import {
  type ChurnAlert,
  isOpenTicket,
  isOverdueTicket,
  type NewTicket,
  type ServicePlan,
  type ServiceSubscription,
  type ServiceTicket,
} from '#workspaces/service-desk/records.ts'
import { monthsBetween } from '../../company/calendar.ts'
import { sumOf } from '../../company/sums.ts'
import type { Demo } from '../../demo.ts'

const SLA_HOURS = { critica: 4, alta: 12, media: 24, baja: 72 }
/**
 * Equals the points for asking to leave, so that signal alone gives the level `alto`.
 */
const HIGH_RISK = 60

export type Ticket = NewTicket &
  Pick<ServiceTicket, 'id' | 'numero' | 'estado'> & { openedAt: number; endedAt?: number }
export type Subscription = Pick<ServiceSubscription, 'id' | 'clienteNombre' | 'fechaAlta' | 'estado'> & {
  clienteCuit: string
  plan: ServicePlan
}
export type ServiceDesk = { plans: ServicePlan[]; subscriptions: Subscription[]; tickets: Ticket[] }

/**
 * The end time stops the clock, so a ticket that ended in time never becomes late afterwards. One
 * that takes exactly its limit is still in time.
 */
export function ticketRow({ openedAt, endedAt, ...ticket }: Ticket, demo: Demo): ServiceTicket {
  const slaHoras = SLA_HOURS[ticket.prioridad]
  return { ...ticket, slaHoras, slaVencido: (endedAt ?? demo.now()) > openedAt + slaHoras * HOUR_MS }
}

/** Returns the overdue tickets first, then the other open ones, then the rest, each newest first. */
export function ticketRows({ tickets }: ServiceDesk, demo: Demo) {
  // An open ticket that is overdue gets 2 and any other open one gets 1.
  const urgency = (ticket: ServiceTicket) => Number(isOpenTicket(ticket)) + Number(isOverdueTicket(ticket))
  return tickets.map((ticket) => ticketRow(ticket, demo)).sort((a, b) => urgency(b) - urgency(a) || b.numero - a.numero)
}

/**
 * Takes off the last month if its day has not come yet: from 2026-03-20 to 2026-06-18 is 2 months,
 * not 3. The days have two digits, so comparing them as text works.
 */
function wholeMonthsBetween(from: string, to: string) {
  return monthsBetween(from, to) - Number(to.slice(8) < from.slice(8))
}

export function subscriptionRow({ plan, ...subscription }: Subscription, demo: Demo): ServiceSubscription {
  const monthsLeft =
    plan.descuentoPromoBp > 0
      ? Math.max(0, plan.mesesPromo - wholeMonthsBetween(subscription.fechaAlta, demo.today()))
      : 0
  // For 9,650,000 cents at 2500 basis points the discount is 2,412,500, which leaves 7,237,500.
  // Once no months are left, the full price applies.
  const discount = monthsLeft > 0 ? Math.round((plan.precioMensualCentavos * plan.descuentoPromoBp) / 10_000) : 0
  return {
    ...subscription,
    planNombre: plan.nombre,
    moneda: plan.moneda,
    promoActiva: monthsLeft > 0,
    mesesPromoRestantes: monthsLeft,
    precioVigenteCentavos: plan.precioMensualCentavos - discount,
  }
}

/** Only open tickets count, so resolving one can end an alert. */
export function churnAlerts(desk: ServiceDesk, demo: Demo): ChurnAlert[] {
  // Tickets have no subscription id, so they are matched by the folded customer name. Two active
  // subscriptions of one customer therefore share the same tickets.
  const open = Map.groupBy(ticketRows(desk, demo).filter(isOpenTicket), ({ clienteNombre }) =>
    foldForSearch(clienteNombre),
  )
  return desk.subscriptions
    .filter(({ estado }) => estado === 'activa')
    .flatMap((subscription) => {
      const { id, clienteNombre, planNombre, precioVigenteCentavos, moneda, mesesPromoRestantes } = subscriptionRow(
        subscription,
        demo,
      )
      const tickets = open.get(foldForSearch(clienteNombre)) ?? []
      const signals = [
        { text: 'Pidió la baja', points: 60, holds: tickets.some(({ tipo }) => tipo === 'baja') },
        { text: 'Tiene un ticket fuera de plazo', points: 35, holds: tickets.some(isOverdueTicket) },
        { text: 'Reclamos reiterados', points: 30, holds: tickets.filter(({ tipo }) => tipo === 'reclamo').length > 1 },
        { text: 'Último mes de promoción', points: 20, holds: mesesPromoRestantes === 1 },
      ].filter(({ holds }) => holds)
      if (signals.length === 0) return []
      // All four signals add up to 145, hence the cap. An overdue ticket and repeated complaints
      // give 65, which is `alto`; an overdue ticket and the last month of promotion give 55, which
      // is `medio`.
      const puntaje = Math.min(
        100,
        sumOf(signals, ({ points }) => points),
      )
      return {
        suscripcionId: id,
        clienteNombre,
        planNombre,
        precioVigenteCentavos,
        moneda,
        puntaje,
        nivel: puntaje >= HIGH_RISK ? 'alto' : 'medio',
        factores: signals.map(({ text }) => text),
      }
    })
    .sort((a, b) => b.puntaje - a.puntaje)
}
