import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useCan } from '#core/access.ts'
import { UsersIcon } from '#locale/brivokUiIcons.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { dataUnlessFailed } from '../shared/page/queryState.ts'
import { useIsRefetching } from '../shared/page/useIsRefetching.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { ClaimsTab } from './ClaimsTab.tsx'
import { EmployeesTab } from './EmployeesTab.tsx'
import { LeavesTab } from './LeavesTab.tsx'
import { PayrollTiles } from './PayrollTiles.tsx'
import { claimsQuery, employeesQuery, leavesQuery, PAYROLL_KEYS, runsQuery } from './queries.ts'
import { RunsTab } from './RunsTab.tsx'

export function PayrollPage() {
  const enabled = useCan()('ver_facturacion')
  const [tab, setTab] = useState<'liquidaciones' | 'empleados' | 'licencias' | 'gastos'>('liquidaciones')
  const writes = useWrites(PAYROLL_KEYS)
  const refreshing = useIsRefetching(PAYROLL_KEYS)

  const employees = useQuery({ ...employeesQuery, enabled })
  const runs = useQuery({ ...runsQuery, enabled })
  const leaves = useQuery({ ...leavesQuery, enabled })
  const claims = useQuery({ ...claimsQuery, enabled })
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
            content: <RunsTab writes={writes} />,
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
            content: <LeavesTab writes={writes} />,
          },
          {
            value: 'gastos',
            label: 'Rendición de gastos',
            count: pendingClaims,
            content: <ClaimsTab writes={writes} />,
          },
        ],
      }}
    />
  )
}
