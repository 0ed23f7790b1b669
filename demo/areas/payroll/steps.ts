import type { Permission } from '#core/api/sessionRecords.ts'
import type { ExpenseClaim, LeaveRequest, PayrollRun } from '#workspaces/payroll/records.ts'
import type { Session } from '../../accounts.ts'
import { rejectRequest } from '../../demo.ts'
import { requirePermission } from '../../routes/requirePermission.ts'

type Step<State> = [from: State, to: State, needs: Permission]
type Steps<State> = Map<string, Step<State>>

export const RUN_STEPS: Steps<PayrollRun['estado']> = new Map([
  ['aprobar', ['borrador', 'aprobada', 'aprobar_datos']],
  ['pagar', ['aprobada', 'pagada', 'editar_datos']],
])

export const LEAVE_STEPS: Steps<LeaveRequest['estado']> = new Map([
  ['aprobar', ['pendiente', 'aprobada', 'aprobar_datos']],
  ['rechazar', ['pendiente', 'rechazada', 'aprobar_datos']],
])

export const CLAIM_STEPS = new Map<string, Step<ExpenseClaim['estado']>>([
  ...LEAVE_STEPS,
  ['reembolsar', ['aprobada', 'reembolsada', 'editar_datos']],
])

/** Moves a record to its next state. States change only forward, one step at a time. */
export function applyPayrollStep<Item extends { estado: string }>(
  session: Session,
  record: Item,
  steps: Steps<Item['estado']>,
  step: string,
) {
  const [from, to, needs] = steps.get(step) ?? rejectRequest(404, 'No conocemos esa acción.')
  requirePermission(session, needs)
  if (record.estado !== from) rejectRequest(409, `No se puede ${step}: su estado es «${record.estado}».`)
  record.estado = to
  return record
}
