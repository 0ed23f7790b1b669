/*
 * Builds the lists that an organization's service desk starts with. Only a sample organization
 * gets data; others start with empty lists. Subscribers are the company's first customers, and
 * `TICKETS` refers to them by index, so tickets and subscriptions carry the same customer names,
 * which is how `churnAlerts` links them. Ticket times are set back from the demo's clock, while
 * joining dates are set back from the day the company was seeded.
 */
import { addDays, HOUR_MS } from '#locale/calendar.ts'
import { isOpenTicket, type ServicePlan } from '#workspaces/service-desk/records.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { statePerOwner } from '../../demo.ts'
import type { ServiceDesk } from './views.ts'

const FIRST_TICKET = 1041
const SUBSCRIBERS = 40
/**
 * With 40 customers, the first joined 440 days before the seeding day and the last 11 days before
 * it.
 */
const DAYS_BETWEEN_SUBSCRIBERS = 11

/**
 * Each row has the code, name, currency, monthly price in cents, discount in basis points, months
 * of promotion and parts. The parts are split at a comma and a space, so no part may contain
 * these.
 */
const PLANS = [
  ['REPO-BASE', 'Reposición básica', 'ARS', 4_800_000, 0, 0, 'Entrega mensual, Control de stock'],
  [
    'HIGIENE',
    'Higiene integral',
    'ARS',
    9_650_000,
    2500,
    6,
    'Dispensers en comodato, Recarga quincenal, Mantenimiento',
  ],
  [
    'OFI-FULL',
    'Oficina completa',
    'ARS',
    18_500_000,
    1500,
    3,
    'Papelería, Limpieza, Entrega semanal, Atención prioritaria',
  ],
  ['EMB-EXPO', 'Embalaje de exportación', 'USD', 24_000, 0, 0, 'Cajas a medida, Paletizado'],
] as const

/** The index of the subscriber, how many hours ago they wrote, and what about. */
const TICKETS = [
  [9, 240, 'correo', 'facturacion', 'baja', 'cerrado', 'Pide la factura a nombre de otra razón social'],
  [4, 150, 'web', 'instalacion', 'media', 'cerrado', 'Instalar dos dispensers en la sucursal nueva'],
  [12, 70, 'whatsapp', 'soporte', 'alta', 'resuelto', 'El dispenser de jabón pierde'],
  [1, 30, 'telefono', 'reclamo', 'critica', 'en_curso', 'No llegó la reposición de la semana'],
  [7, 20, 'portal', 'facturacion', 'baja', 'esperando_cliente', 'No reconoce un cargo del último abono'],
  [2, 6, 'correo', 'baja', 'media', 'abierto', 'Quiere dar de baja el abono a fin de mes'],
  [1, 3, 'whatsapp', 'reclamo', 'alta', 'abierto', 'Llegaron cajas mojadas en la entrega anterior'],
  [15, 1, 'web', 'soporte', 'media', 'abierto', 'Cambiar el día de entrega a los jueves'],
] as const

/** All lists are sorted oldest first. */
export const serviceDeskOf = statePerOwner((organization: Organization, demo): ServiceDesk => {
  if (!organization.sample) return { plans: [], subscriptions: [], tickets: [] }
  const { trade, seededOn } = companyOf(organization, demo)
  const customers = trade.customers.slice(0, SUBSCRIBERS)
  const plans = PLANS.map(
    ([codigo, nombre, moneda, precioMensualCentavos, descuentoPromoBp, mesesPromo, parts], index) => ({
      id: `plan-${index + 1}`,
      codigo,
      nombre,
      moneda,
      precioMensualCentavos,
      descuentoPromoBp,
      mesesPromo,
      categoria: 'bundle',
      componentes: parts.split(', '),
    }),
  )
  // Subscribers take the first three plans in turn, except that indexes 8, 18, 28 and 38 get the
  // fourth, the one in dollars. Indexes 5 and 11 have left, and no ticket refers to them.
  return {
    plans,
    subscriptions: customers.map(({ name, taxId }, index) => ({
      id: `sus-${index + 1}`,
      clienteNombre: name,
      clienteCuit: taxId,
      plan: plans[index % 10 === 8 ? 3 : index % 3] as ServicePlan,
      fechaAlta: addDays(seededOn, (index - customers.length) * DAYS_BETWEEN_SUBSCRIBERS),
      estado: index === 5 || index === 11 ? 'baja' : 'activa',
    })),
    tickets: TICKETS.map(([subscriber, hoursAgo, canal, tipo, prioridad, estado, asunto], index) => {
      // The rows of `TICKETS` go from the longest ago to the latest, so numbers and times rise
      // together. Ended tickets took 5 hours, less than the 12 that `alta` allows, so none of them
      // ended late.
      const openedAt = demo.now() - hoursAgo * HOUR_MS
      return {
        id: `tic-${index + 1}`,
        numero: FIRST_TICKET + index,
        clienteNombre: customers[subscriber]?.name ?? '',
        canal,
        tipo,
        prioridad,
        estado,
        asunto,
        openedAt,
        endedAt: isOpenTicket({ estado }) ? undefined : openedAt + 5 * HOUR_MS,
      }
    }),
  }
})
