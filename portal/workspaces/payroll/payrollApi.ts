import { listIn, recordIn } from '#core/api/answers.ts'
import { apiUrl } from '#core/api/path.ts'
import { createOperationalApi, path } from '../shared/operationalApi.ts'
import type {
  ExpenseClaim,
  LeaveRequest,
  NewClaim,
  NewEmployee,
  NewLeave,
  PayrollEmployee,
  PayrollRun,
  Verdict,
} from './records.ts'

const { get, post } = createOperationalApi(path`/payroll`)

const aRun = recordIn<PayrollRun>('liquidacion')
const aLeave = recordIn<LeaveRequest>('licencia')
const aClaim = recordIn<ExpenseClaim>('gasto')

export const payrollApi = {
  empleados: (signal?: AbortSignal) => get(path`/empleados`, listIn<PayrollEmployee>('empleados'), { signal }),
  guardarEmpleado: (employee: NewEmployee) => post(path`/empleados`, employee, recordIn<PayrollEmployee>('empleado')),

  liquidaciones: (signal?: AbortSignal) => get(path`/liquidaciones`, listIn<PayrollRun>('liquidaciones'), { signal }),
  crearLiquidacion: (run: Pick<PayrollRun, 'periodo' | 'moneda'>) => post(path`/liquidaciones`, run, aRun),
  aprobarLiquidacion: (id: string) => post(path`/liquidaciones/${id}/aprobar`, undefined, aRun),
  pagarLiquidacion: (id: string) => post(path`/liquidaciones/${id}/pagar`, undefined, aRun),
  f931Url: (id: string) => apiUrl(path`/payroll/liquidaciones/${id}/f931`),
  reciboUrl: (id: string, reciboId: string) => apiUrl(path`/payroll/liquidaciones/${id}/recibos/${reciboId}`),

  licencias: (signal?: AbortSignal) => get(path`/licencias`, listIn<LeaveRequest>('licencias'), { signal }),
  crearLicencia: (leave: NewLeave) => post(path`/licencias`, leave, aLeave),
  resolverLicencia: (id: string, action: Verdict) => post(path`/licencias/${id}/${action}`, undefined, aLeave),

  gastos: (signal?: AbortSignal) => get(path`/gastos`, listIn<ExpenseClaim>('gastos'), { signal }),
  crearGasto: (claim: NewClaim) => post(path`/gastos`, claim, aClaim),
  resolverGasto: (id: string, action: Verdict | 'reembolsar') => post(path`/gastos/${id}/${action}`, undefined, aClaim),
}
