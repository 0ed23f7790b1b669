/*
 * Defines the household's tabs as data: each entry pairs a value and label with the component to
 * render and, optionally, a function that derives a count from the loaded data. The components
 * share `ViewProps`, so whoever renders a tab can treat them alike.
 */
import type { ComponentType, ReactNode } from 'react'
import { NetWorth } from './accounts/NetWorth.tsx'
import { InstallmentForecast } from './installments/InstallmentForecast.tsx'
import { InstallmentPlans } from './installments/InstallmentPlans.tsx'
import { Budgets } from './month/Budgets.tsx'
import { Movements } from './month/Movements.tsx'
import { Subscriptions } from './subscriptions/Subscriptions.tsx'
import type { ViewProps } from './useHouseholdData.ts'

type View = {
  value: string
  label: string
  count?: (data: ViewProps['data']) => number
  View: ComponentType<ViewProps>
}

const SideBySide = ({ children }: { children: ReactNode }) => (
  <div className="grid @5xl:grid-cols-[5fr_7fr] grid-cols-1 items-start @3xl:gap-4.5 gap-3.5">{children}</div>
)

export const VIEWS: View[] = [
  {
    value: 'resumen',
    label: 'Resumen y presupuestos',
    View: (props) => (
      <SideBySide>
        <Budgets {...props} />
        <Movements {...props} />
      </SideBySide>
    ),
  },
  {
    value: 'tarjetas',
    label: 'Tarjetas y cuotas',
    count: ({ installmentPlans }) => installmentPlans.length,
    // Only `data` is passed on, so both panels get no `writes` even when the page can edit.
    View: ({ data }) => (
      <SideBySide>
        <InstallmentForecast data={data} />
        <InstallmentPlans data={data} />
      </SideBySide>
    ),
  },
  {
    value: 'suscripciones',
    label: 'Suscripciones y fijos',
    // Paused subscriptions are left out: five subscriptions with two paused give 3.
    count: ({ subscriptions }) => subscriptions.filter(({ active }) => active).length,
    View: Subscriptions,
  },
  { value: 'patrimonio', label: 'Patrimonio', count: ({ accounts }) => accounts.length, View: NetWorth },
]
