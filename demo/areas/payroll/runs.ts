import type { PayrollEmployee, PayrollRun } from '#workspaces/payroll/records.ts'
import { sumOf } from '../../company/sums.ts'

const CONTRIBUTIONS = [
  ['Jubilación', 11],
  ['Obra Social', 3],
  ['Ley 19.032', 3],
] as const

export const EMPLOYER_PERCENT = 24

/** A run keeps its people as they were on the day it was made. */
export type Run = Pick<PayrollRun, 'id' | 'periodo' | 'estado' | 'moneda'> & { staff: PayrollEmployee[] }

export function payOf({ sueldoBasicoCentavos: gross }: PayrollEmployee) {
  const share = (percent: number) => Math.round((gross * percent) / 100)
  const contributions = CONTRIBUTIONS.map(([name, percent]) => ({ name, percent, cents: share(percent) }))
  const deducted = sumOf(contributions, ({ cents }) => cents)
  return { gross, contributions, deducted, net: gross - deducted, charges: share(EMPLOYER_PERCENT) }
}

export function runRow({ staff, ...run }: Run): PayrollRun {
  const pays = staff.map((employee) => ({ employee, ...payOf(employee) }))
  return {
    ...run,
    cantidadEmpleados: staff.length,
    totalBrutoCentavos: sumOf(pays, ({ gross }) => gross),
    totalNetoCentavos: sumOf(pays, ({ net }) => net),
    totalCargasPatronalesCentavos: sumOf(pays, ({ charges }) => charges),
    recibos: pays.map(({ employee, gross, deducted, net }) => ({
      id: employee.id,
      legajo: employee.legajo,
      empleadoNombre: employee.nombre,
      brutoCentavos: gross,
      descuentosCentavos: deducted,
      netoCentavos: net,
    })),
  }
}
