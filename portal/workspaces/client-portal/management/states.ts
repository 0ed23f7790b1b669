import { businessToday } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { PortalLink, PortalSubmission } from '../records.ts'

export function linkStateLabel({ activo, expiraAt }: PortalLink) {
  if (!activo) return 'Revocado'
  return Date.parse(expiraAt) <= Date.now() ? 'Vencido' : 'Activo'
}

export function formatExpiryDay({ expiraAt }: PortalLink) {
  const instant = Date.parse(expiraAt)
  return formatDate(Number.isNaN(instant) ? undefined : businessToday(instant))
}

export const isSubmissionPending = ({ estado }: PortalSubmission) => estado === 'pendiente'
