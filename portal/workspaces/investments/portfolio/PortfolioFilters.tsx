/*
 * Renders one select for the account and one for the currency from the same table of settings. The
 * component holds no state: it shows `choice`, reports a change through `choose`, and gets the new
 * value back as a prop.
 */
import type { PortfolioData } from '#core/api/portfolioRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { type AccountAndCurrency, availableAccounts, availableCurrencies } from './accountAndCurrency.ts'

/**
 * `what` must be a key of `AccountAndCurrency`, because it both reads the current value and tells
 * `choose` which one to change. `as const` keeps it a literal type for that purpose.
 */
const FILTERS = [
  { what: 'account', label: 'Cuenta', allLabel: 'Todas las cuentas', availableOptions: availableAccounts },
  { what: 'currency', label: 'Moneda', allLabel: 'Monedas separadas', availableOptions: availableCurrencies },
] as const

type Props = {
  data: PortfolioData
  choice: AccountAndCurrency
  choose: (what: keyof AccountAndCurrency, value: string) => void
  disabled: boolean
}

/**
 * The empty value comes first and is shown as `allLabel`. The set drops repeated values: with no
 * account chosen, the fixture gives "", "Exterior" and "Principal", and an unknown account from
 * the URL is added at the end.
 */
export function PortfolioFilters({ data, choice, choose, disabled }: Props) {
  return (
    <div className="flex flex-wrap gap-3">
      {FILTERS.map(({ what, label, allLabel, availableOptions }) => (
        <Field key={what} label={label} className="@lg:max-w-60 grow basis-40">
          <Select
            aria-label={`${label} de inversiones`}
            disabled={disabled}
            value={choice[what]}
            onChange={({ target }) => choose(what, target.value)}
          >
            {/* Include the value of the URL even if it no longer exists. Otherwise the select would show "all"
                although the list is filtered. */}
            {[...new Set(['', ...availableOptions(data), choice[what]])].map((value) => (
              <option key={value} value={value}>
                {value || allLabel}
              </option>
            ))}
          </Select>
        </Field>
      ))}
    </div>
  )
}
