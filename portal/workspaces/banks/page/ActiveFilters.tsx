/*
 * Shows the filters chosen on the page as chips that can be cleared one by one. The chosen values
 * decide which chips get a name, the last report turns codes into names, and clearing writes empty
 * values back to the same filters.
 */
import { ActiveFilterChips } from '../../shared/analytics/controls/GroupFilters.tsx'
import { currencyLabel, formatPeriod } from '../bankLabels.ts'
import { NO_DATES } from './bankFilters.ts'
import { accountName, bankName } from './bankReport.ts'
import type { Banks } from './useBanksPage.ts'

/**
 * Clearing the bank also clears the account, so that no account of the removed bank stays
 * selected. The values are empty strings because `combineBankFilters` would replace an undefined
 * bank or date with the section's own.
 */
const CLEARED_FILTERS = {
  banco: { banco: '', cuenta: '' },
  cuenta: { cuenta: '' },
  moneda: { moneda: '' },
  fechas: NO_DATES,
}

export function ActiveFilters({ banks: { filters, lastReport, tab } }: { banks: Banks }) {
  const { banco, cuenta, moneda, desde, hasta, buscar } = filters.values
  // If the user chose only one end of the period, the report supplies the other, so the chip can
  // show a full range. `||` is needed because a cleared date is an empty string.
  const days = { desde: desde || lastReport?.periodo.desde, hasta: hasta || lastReport?.periodo.hasta }
  return (
    <ActiveFilterChips
      chips={[
        { id: 'banco', name: banco ? bankName(lastReport, banco) : undefined },
        { id: 'cuenta', name: cuenta ? accountName(lastReport, cuenta) : undefined },
        { id: 'moneda', name: moneda ? currencyLabel(moneda) : undefined },
        { id: 'fechas', name: desde || hasta ? formatPeriod(days) : undefined },
        // If the search box is on another tab, show the search here, because it still filters the latest movements and
        // the export.
        { id: 'buscar', name: buscar && tab !== 'movimientos' ? `“${buscar}”` : undefined },
      ]}
      onClear={(id) => (id === 'buscar' ? filters.search('') : filters.change(CLEARED_FILTERS[id]))}
    />
  )
}
