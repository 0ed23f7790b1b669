import type { InvoicesWorkspaceData } from '#core/api/billRecords.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { activeCurrency } from './billsControls.ts'
import { useBillsTexts } from './billsTexts.ts'

type Props = {
  data: InvoicesWorkspaceData | undefined
  /** The widget's own dataset. After a failure it still knows the currencies, so that the choice can be taken back. */
  first: InvoicesWorkspaceData | undefined
  chosen: string | undefined
  onChange: (currency: string) => void
}

export function CurrencyBar({ data, first, chosen, onChange }: Props) {
  const t = useBillsTexts()
  const shown = data ?? first
  const active = (!data && chosen) || (shown && activeCurrency(shown))
  const codes = shown?.monedas.map(({ moneda }) => moneda) ?? []
  // A filter may leave no bill in the chosen currency: the way to the others must stay.
  const currencies = chosen && chosen === active && !codes.includes(chosen) ? [...codes, chosen] : codes
  if (currencies.length < 2) return null

  const summaryOf = (code: string) => data?.monedas.find(({ moneda }) => moneda === code)
  return (
    <div className="flex flex-wrap items-center gap-2 text-muted text-note">
      {t('bills.currency')}
      <CurrencySwitch
        currencies={currencies}
        value={active}
        onChange={onChange}
        amountOf={(code) => summaryOf(code)?.pendiente}
        countOf={(code) => summaryOf(code)?.facturado_n}
      />
    </div>
  )
}
