import type { InvoicesWorkspaceData } from '#core/api/billRecords.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { activeCurrency } from './billsControls.ts'
import { useBillsTexts } from './billsTexts.ts'

type Props = {
  data: InvoicesWorkspaceData | undefined
  /**
   * The widget's initial data. After an error, its list of currencies is still needed, so that the user can choose
   * another currency.
   */
  initialData: InvoicesWorkspaceData | undefined
  chosen: string | undefined
  onChange: (currency: string) => void
}

export function CurrencyBar({ data, initialData, chosen, onChange }: Props) {
  const t = useBillsTexts()
  const shown = data ?? initialData
  const active = (!data && chosen) || (shown && activeCurrency(shown))
  const codes = shown?.monedas.map(({ moneda }) => moneda) ?? []
  // Keep the chosen currency in the list even if a filter hides all its bills. With only one currency left, the switch
  // would disappear, and the user could not choose the other currency.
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
