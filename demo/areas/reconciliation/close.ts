// What a run stores about the close of its period. The routes that change it are in `../periodClose/`.
import type { Side } from '#core/api/bankAccountingRecords.ts'
import type { ControlAuditEntry, ExceptionState, PeriodCertification, RootCause } from '#core/api/periodCloseRecords.ts'
import { addDays } from '#locale/calendar.ts'
import { rejectRequest } from '../../demo.ts'
import type { Run } from './runs.ts'

type Classification = { causa?: RootCause; estado?: ExceptionState }

export type CloseRecord = {
  certification?: PeriodCertification
  /** The username of the person who prepared the close, and the open amounts that were declared. */
  prepared?: { by: string; cents: Record<Side, number> }
  /** The causes and states that users chose, by the key of the line. */
  classified: Map<string, Classification>
  /** The lines of earlier runs that were carried over to this one, by their key. */
  carried: Map<string, { run: Run; period: string }>
  /** Oldest first. */
  trail: Array<ControlAuditEntry & { motivo?: string }>
}

const REVIEWER = 'Esteban Ferreyra'

export function createCloseRecord({ start, entry }: Run, preparer: string): CloseRecord {
  const close: CloseRecord = { classified: new Map(), carried: new Map(), trail: [] }
  if (start !== 'certified') return close
  const step = (accion: string, actor: string, day: number) => ({
    id: accion,
    accion,
    actor,
    createdAt: `${addDays(entry.hasta, day)}T14:00:00.000Z`,
  })
  return {
    ...close,
    certification: { estado: 'certificado', preparadoPor: preparer, aprobadoPor: REVIEWER },
    trail: [step('cierre_preparado', preparer, 6), step('período_certificado', REVIEWER, 8)],
  }
}

export const isCertified = ({ certification }: CloseRecord) => certification?.estado === 'certificado'

export function requireNotCertified(close: CloseRecord) {
  if (isCertified(close)) rejectRequest(403, 'Este período está certificado. Para cambiarlo hay que reabrirlo.')
}
