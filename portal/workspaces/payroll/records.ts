import type { Cents } from '#locale/money.ts'
import type { EXPENSE_CATEGORIES, EXPENSE_STATES, LEAVE_TYPES, PAYROLL_RUN_STATES } from './labels.ts'

export type PayrollEmployee = {
  id: string
  legajo: string
  nombre: string
  cuil: string
  puesto: string
  area: string
  cbu: string
  moneda: string
  sueldoBasicoCentavos: Cents
}

/** An employee's receipt. Its amounts are in the currency of the run. */
export type PayrollReceipt = {
  id: string
  legajo: string
  empleadoNombre: string
  brutoCentavos: Cents
  descuentosCentavos: Cents
  netoCentavos: Cents
}

export type PayrollRun = {
  id: string
  /** The month as `YYYY-MM`. */
  periodo: string
  estado: keyof typeof PAYROLL_RUN_STATES
  moneda: string
  cantidadEmpleados: number
  totalBrutoCentavos: Cents
  totalNetoCentavos: Cents
  totalCargasPatronalesCentavos: Cents
  recibos: PayrollReceipt[]
}

export type LeaveRequest = {
  id: string
  empleadoNombre: string
  tipo: keyof typeof LEAVE_TYPES
  desde: string
  hasta: string
  dias: number
  estado: 'pendiente' | 'aprobada' | 'rechazada'
}

export type ExpenseClaim = {
  id: string
  fecha: string
  /** The name as typed. Claims are not linked to an employee record. */
  empleadoNombre: string
  categoria: keyof typeof EXPENSE_CATEGORIES
  comprobante: string
  montoCentavos: Cents
  moneda: string
  estado: keyof typeof EXPENSE_STATES
}

export type Verdict = 'aprobar' | 'rechazar'

/** New records as sent to the server. `basico` and `monto` are the amounts as typed, in addition to the cents. */
export type NewEmployee = Omit<PayrollEmployee, 'id'> & { basico: string }
export type NewClaim = Omit<ExpenseClaim, 'id' | 'fecha' | 'estado'> & { descripcion: string; monto: string }
export type NewLeave = Pick<LeaveRequest, 'tipo' | 'desde' | 'hasta'> & { empleadoId: string; notas: string }
