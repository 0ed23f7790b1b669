import type { Cents } from '#locale/money.ts'
import type { TICKET_CHANNELS, TICKET_KINDS, TICKET_PRIORITY_LABELS, TICKET_STATE_LABELS } from './labels.ts'

export type ServicePlan = {
  id: string
  codigo: string
  nombre: string
  categoria: string
  moneda: string
  precioMensualCentavos: Cents
  descuentoPromoBp: number
  mesesPromo: number
  componentes: string[]
}

export type ServiceSubscription = {
  id: string
  clienteNombre: string
  planNombre: string
  promoActiva: boolean
  mesesPromoRestantes: number
  fechaAlta: string
  precioVigenteCentavos: Cents
  moneda: string
  /** The state of the subscription. Any value other than `activa` means that it is not active. */
  estado: string
}

export type ServiceTicket = {
  id: string
  numero: number
  clienteNombre: string
  canal: keyof typeof TICKET_CHANNELS
  tipo: keyof typeof TICKET_KINDS
  prioridad: keyof typeof TICKET_PRIORITY_LABELS
  asunto: string
  estado: keyof typeof TICKET_STATE_LABELS
  /** Whether the ticket exceeded its service level. It stays true after a late ticket is resolved. */
  slaVencido: boolean
  slaHoras: number
}

export type ChurnAlert = {
  suscripcionId: string
  clienteNombre: string
  /** The risk level. `alto` is the highest. */
  nivel: string
  puntaje: number
  planNombre: string
  factores: string[]
  precioVigenteCentavos: Cents
  moneda: string
}

export type NewPlan = Omit<ServicePlan, 'id'>
export type NewSubscription = { clienteNombre: string; clienteCuit: string; planId: string }
export type NewTicket = Pick<ServiceTicket, 'clienteNombre' | 'canal' | 'tipo' | 'prioridad' | 'asunto'>

export const isOpenTicket = ({ estado }: Pick<ServiceTicket, 'estado'>) => estado !== 'resuelto' && estado !== 'cerrado'
export const isOverdueTicket = (ticket: ServiceTicket) => isOpenTicket(ticket) && ticket.slaVencido
