import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { UsersIcon } from '#locale/brivokUiIcons.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { dataUnlessFailed } from '../shared/page/queryState.ts'
import { useIsRefetching } from '../shared/page/useIsRefetching.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { EmployeesTab } from './EmployeesTab.tsx'
import { ExpenseClaimsTab } from './ExpenseClaimsTab.tsx'
import { LeaveRequestsTab } from './LeaveRequestsTab.tsx'
import { PayrollRunsTab } from './PayrollRunsTab.tsx'
import { PayrollTiles } from './PayrollTiles.tsx'
import { employeesQuery, expenseClaimsQuery, leaveRequestsQuery, PAYROLL_KEYS, payrollRunsQuery } from './queries.ts'

export function PayrollPage() {
  const enabled = useCan()('ver_facturacion')
  const [tab, setTab] = useState<'liquidaciones' | 'empleados' | 'licencias' | 'gastos'>('liquidaciones')
  const writes = useWrites(PAYROLL_KEYS)
  const refreshing = useIsRefetching(PAYROLL_KEYS)

  const employees = useQuery({ ...employeesQuery, enabled })
  const runs = useQuery({ ...payrollRunsQuery, enabled })
  const leaves = useQuery({ ...leaveRequestsQuery, enabled })
  const claims = useQuery({ ...expenseClaimsQuery, enabled })
  const runCount = dataUnlessFailed(runs)?.length
  const pendingClaims = dataUnlessFailed(claims)?.filter(({ estado }) => estado === 'pendiente').length

  return (
    <OperationalPage
      icon={UsersIcon}
      breadcrumb="Sueldos y RRHH"
      title="Sueldos, RRHH y Rendición de Gastos"
      subtitle="Legajos, liquidación mensual con recibos imprimibles, exportación Libro de Sueldos Digital / F.931, licencias y rendición de gastos."
      noAccessText={!enabled && 'Pedile a un administrador acceso a la sección de sueldos y RRHH.'}
      figures={[employees, runs, claims]}
      refreshing={refreshing}
      writes={writes}
      tiles={
        <PayrollTiles
          employees={dataUnlessFailed(employees)}
          runs={runCount}
          claims={dataUnlessFailed(claims)?.length}
          pendingClaims={pendingClaims}
        />
      }
      tabs={{
        label: 'Secciones de sueldos',
        idBase: 'hr-payroll',
        value: tab,
        onChange: setTab,
        items: [
          {
            value: 'liquidaciones',
            label: 'Liquidaciones y Recibos',
            count: runCount,
            content: <PayrollRunsTab writes={writes} />,
          },
          {
            value: 'empleados',
            label: 'Legajos',
            count: dataUnlessFailed(employees)?.length,
            content: <EmployeesTab writes={writes} />,
          },
          {
            value: 'licencias',
            label: 'Licencias',
            count: dataUnlessFailed(leaves)?.length,
            content: <LeaveRequestsTab writes={writes} />,
          },
          {
            value: 'gastos',
            label: 'Rendición de gastos',
            count: pendingClaims,
            content: <ExpenseClaimsTab writes={writes} />,
          },
        ],
      }}
    />
  )
}
