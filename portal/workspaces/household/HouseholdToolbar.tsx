import type { ReactNode } from 'react'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { ChevronLeftIcon, ChevronRightIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { addMonths } from '#locale/calendar.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { formatMonthTitle } from './householdLabels.ts'
import type { HouseholdData } from './useHouseholdData.ts'

type Props = {
  household: HouseholdData
  onNew: () => void
  /** The tabs. */
  children: ReactNode
}

export function HouseholdToolbar({ household, onNew, children }: Props) {
  const { source, query, changeQuery, latestData, canEdit } = household
  const shiftMonth = (months: number) => changeQuery({ mes: addMonths(query.mes, months) })
  return (
    <div className="flex flex-wrap items-center gap-2.5 print:hidden">
      <div className="min-w-0 grow-999">{children}</div>
      <div className="flex grow flex-wrap items-center gap-2.5">
        <div className="mr-auto flex items-center">
          <IconButton label="Mes anterior" onClick={() => shiftMonth(-1)}>
            <ChevronLeftIcon />
          </IconButton>
          <span aria-live="polite" className="min-w-35 text-center font-semibold">
            {formatMonthTitle(query.mes)}
          </span>
          <IconButton label="Mes siguiente" onClick={() => shiftMonth(1)}>
            <ChevronRightIcon />
          </IconButton>
        </div>
        <CurrencySwitch
          currencies={latestData?.monedas ?? []}
          value={source.data?.moneda ?? query.moneda}
          onChange={(moneda) => changeQuery({ moneda })}
        />
        {canEdit && (
          <ActionButton type="button" variant="dark" onClick={onNew} className="@max-lg:h-11 @max-lg:w-full">
            <PlusIcon />
            Registrar movimiento
          </ActionButton>
        )}
      </div>
    </div>
  )
}
