import { createSearchMatcher } from '#base/text.ts'
import { businessToday, isValidDay, monthOf } from '#locale/calendar.ts'
import { createDateFormatter } from '#locale/months.ts'
import type { FirmClient, ObligationState, SemaphoreLevel } from './records.ts'

/** The colors of a client's traffic light ("semáforo"), in the order of the filter: worst first. */
export const SEMAPHORE_LEVELS: Array<{ value: SemaphoreLevel; label: string }> = [
  { value: 'alerta', label: 'Prioritario' },
  { value: 'atencion', label: 'Revisar' },
  { value: 'ok', label: 'Al día' },
]

export const OBLIGATION_STATES: Array<{ value: ObligationState; label: string; next: ObligationState }> = [
  { value: 'faltante', label: 'Falta doc', next: 'recibido' },
  { value: 'recibido', label: 'Recibido', next: 'en_proceso' },
  { value: 'en_proceso', label: 'En proceso', next: 'listo' },
  { value: 'listo', label: 'Listo', next: 'presentado' },
  { value: 'presentado', label: 'Presentado', next: 'faltante' },
  { value: 'no_aplica', label: 'No aplica', next: 'faltante' },
]

export const findObligationState = (state: string) => OBLIGATION_STATES.find(({ value }) => value === state)

export const nextObligationState = (state: string) => findObligationState(state)?.next ?? 'recibido'

export const currentFirmPeriod = () => monthOf(businessToday())

const spanishMonth = createDateFormatter('es-AR', { month: 'long' })

/** Returns "marzo 2025". Text that is not a month is returned unchanged. */
export const firmMonthLabel = (month: string) =>
  isValidDay(`${month}-01`) ? `${spanishMonth(month)} ${month.slice(0, 4)}` : month

export type ClientFilter = { level: SemaphoreLevel | 'todos'; search: string }

export function filterClients(clients: FirmClient[], { level, search }: ClientFilter) {
  const matches = createSearchMatcher(search)
  return clients.filter(
    ({ semaforo, nombre, pais }) => (level === 'todos' || level === semaforo) && matches(nombre, pais),
  )
}
