import type { ReactNode } from 'react'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { ChevronLeftIcon, ChevronRightIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { addMonths } from '#locale/calendar.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { monthTitle } from './householdLabels.ts'
import type { Household } from './useHousehold.ts'

type Props = { household: Household; onNew: () => void /** The tabs. */; children: ReactNode }

export function HouseholdToolbar({ household, onNew, children }: Props) {
  const { source, query, choose, known, canEdit } = household
  const step = (months: number) => choose({ mes: addMonths(query.mes, months) })
  return (
    <div className="flex flex-wrap items-center gap-2.5 print:hidden">
      <div className="min-w-0 grow-999">{children}</div>
      <div className="flex grow flex-wrap items-center gap-2.5">
        <div className="mr-auto flex items-center">
          <IconButton label="Mes anterior" onClick={() => step(-1)}>
            <ChevronLeftIcon />
          </IconButton>
          <span aria-live="polite" className="min-w-35 text-center font-semibold">
            {monthTitle(query.mes)}
          </span>
          <IconButton label="Mes siguiente" onClick={() => step(1)}>
            <ChevronRightIcon />
          </IconButton>
        </div>
        <CurrencySwitch
          currencies={known?.monedas ?? []}
          value={source.data?.moneda ?? query.moneda}
          onChange={(moneda) => choose({ moneda })}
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
