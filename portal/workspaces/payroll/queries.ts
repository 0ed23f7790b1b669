import { queryOptions } from '@tanstack/react-query'
import { payrollApi } from './payrollApi.ts'

export const PAYROLL_KEYS = ['hr-empleados', 'hr-liquidaciones', 'hr-licencias', 'hr-gastos'] as const

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<(typeof PAYROLL_KEYS)[number]> {}
}

export const employeesQuery = queryOptions({
  queryKey: ['hr-empleados'],
  queryFn: ({ signal }) => payrollApi.empleados(signal),
})

export const payrollRunsQuery = queryOptions({
  queryKey: ['hr-liquidaciones'],
  queryFn: ({ signal }) => payrollApi.liquidaciones(signal),
})

export const leaveRequestsQuery = queryOptions({
  queryKey: ['hr-licencias'],
  queryFn: ({ signal }) => payrollApi.licencias(signal),
})

export const expenseClaimsQuery = queryOptions({
  queryKey: ['hr-gastos'],
  queryFn: ({ signal }) => payrollApi.gastos(signal),
})
