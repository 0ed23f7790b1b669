/*
 * Lets the user narrow the report by bank, account, currency and dates. The fields show
 * `banks.parameters`, whereas changes go to `banks.filters`, so a field can show a value that the
 * user did not choose here. The options come from the report in `choices`.
 */
import { joinWithDots } from '#base/text.ts'
import type { BanksData } from '#core/api/bankRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { TextButton } from '../../shared/page/TextButton.tsx'
import { bankPeriodRange, countActiveFilters, QUICK_PERIODS } from './bankFilters.ts'
import type { Banks } from './useBanksPage.ts'

export function FilterPanel({ banks, choices }: { banks: Banks; choices: BanksData }) {
  const { values, change, clear } = banks.filters
  // An unset filter becomes an empty string, which selects the "all" option of its list and keeps
  // the field controlled.
  const { banco = '', cuenta = '', moneda = '' } = banks.parameters
  // Without a date in the parameters, the fields show the period that the report covers.
  const { desde = choices.periodo.desde, hasta = choices.periodo.hasta } = banks.parameters
  // The quick period is not stored but recognised from the dates, so both ends must match exactly.
  // Dates typed by hand that equal the range of `7d` therefore select "7 días" too. If two periods
  // give the same range, the first in `QUICK_PERIODS` wins.
  const quick = QUICK_PERIODS.find(({ value }) => {
    const range = bankPeriodRange(value)
    return range?.desde === desde && range.hasta === hasta
  })
  // Without a bank, all accounts are offered. Choosing another bank also resets the account,
  // because the old one might no longer be among these options.
  const accounts = choices.cuentas.filter(({ plataforma }) => !banco || plataforma === banco)

  // The card's id must stay equal to the one in `aria-controls` of the filters button. A quick
  // period sets both dates in a single change. The currency options come from all accounts, not
  // only those of the chosen bank, and the `Set` removes repeats: ARS, USD, ARS gives two options.
  return (
    <Card id={`${banks.id}-bank-filters`} className="grid grid-cols-1 gap-3 px-4.5 pt-3 pb-4 print:hidden">
      <div className="flex flex-wrap items-center gap-x-2">
        <span className="text-compact text-muted">Período rápido:</span>
        <FilterChips
          label="Período rápido"
          chips={QUICK_PERIODS}
          value={quick?.value}
          onChange={(value) => change({ ...bankPeriodRange(value) })}
        />
        <span className="grow" />
        {countActiveFilters(values) > 0 && <TextButton onClick={clear}>Limpiar filtros</TextButton>}
      </div>
      <div className="grid @4xl:grid-cols-[3fr_4fr_2fr_2.5fr_2.5fr] @xl:grid-cols-3 grid-cols-2 gap-3">
        <Field label="Banco" className="@max-xl:col-span-2">
          <Select value={banco} onChange={({ target }) => change({ banco: target.value, cuenta: '' })}>
            <option value="">Todos los bancos</option>
            {renderOptions(choices.bancos.map(({ plataforma, nombre }) => [plataforma, nombre]))}
          </Select>
        </Field>
        <Field label="Cuenta" className="@max-4xl:col-span-2">
          <Select value={cuenta} onChange={({ target }) => change({ cuenta: target.value })}>
            <option value="">Todas las cuentas</option>
            {renderOptions(
              accounts.map((account) => [
                account.key,
                joinWithDots(account.banco, account.empresa, account.cuenta, account.moneda),
              ]),
            )}
          </Select>
        </Field>
        <Field label="Moneda" className="@max-xl:col-span-2">
          <Select value={moneda} onChange={({ target }) => change({ moneda: target.value })}>
            <option value="">Todas</option>
            {renderOptions([...new Set(choices.cuentas.map((account) => account.moneda))].map((code) => [code, code]))}
          </Select>
        </Field>
        <Field label="Desde">
          <DateInput value={desde} onChange={({ target }) => change({ desde: target.value })} />
        </Field>
        <Field label="Hasta">
          <DateInput value={hasta} onChange={({ target }) => change({ hasta: target.value })} />
        </Field>
      </div>
    </Card>
  )
}
