import type { PortfolioData } from '#core/api/portfolioRecords.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { accountsOf, currenciesOf, type PortfolioChoice } from './portfolioChoice.ts'

const FILTERS = [
  { what: 'account', label: 'Cuenta', all: 'Todas las cuentas', optionsOf: accountsOf },
  { what: 'currency', label: 'Moneda', all: 'Monedas separadas', optionsOf: currenciesOf },
] as const

type Props = {
  data: PortfolioData
  choice: PortfolioChoice
  choose: (what: keyof PortfolioChoice, value: string) => void
  disabled: boolean
}

export function PortfolioFilters({ data, choice, choose, disabled }: Props) {
  return (
    <div className="flex flex-wrap gap-3">
      {FILTERS.map(({ what, label, all, optionsOf }) => (
        <Field key={what} label={label} className="@lg:max-w-60 grow basis-40">
          <Select
            aria-label={`${label} de inversiones`}
            disabled={disabled}
            value={choice[what]}
            onChange={({ target }) => choose(what, target.value)}
          >
            {/* Include the value of the URL even if it no longer exists. Otherwise the select would show "all"
                although the list is filtered. */}
            {[...new Set(['', ...optionsOf(data), choice[what]])].map((value) => (
              <option key={value} value={value}>
                {value || all}
              </option>
            ))}
          </Select>
        </Field>
      ))}
    </div>
  )
}
