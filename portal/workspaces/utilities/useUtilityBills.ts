import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { UtilityBill, UtilityState } from '#core/api/billRecords.ts'
import { useCurrentUser } from '#core/session.ts'
import { useControls, useDebouncedSearch } from '../shared/analytics/data/useControls.ts'

const SEARCH_DELAY_MS = 300

/** The filters. An empty text means all. */
type Filters = { provider: string; state: UtilityState | ''; typed: string }
const NO_FILTERS: Filters = { provider: '', state: '', typed: '' }

/** Identifies a bill. The number alone is not enough: bills that were read from a photo may have none. */
export const utilityBillKey = ({ empresa, numero, cliente, vencimiento, total }: UtilityBill) =>
  [empresa, numero, cliente, vencimiento, total].join('|')

export function useUtilityBills() {
  // Reset the provider if the company changes. The new company may have no bills from this provider, and the page would
  // look empty.
  const [filters, change] = useControls(NO_FILTERS, useCurrentUser()?.empresa ?? '', ['state', 'typed'])
  const search = useDebouncedSearch(filters.typed, SEARCH_DELAY_MS)
  const { provider, state } = filters

  const summary = useQuery({ queryKey: ['sp-resumen'], queryFn: () => apiClient.serviciosResumen() })
  const providers = useQuery({
    queryKey: ['sp-empresas'],
    queryFn: () => apiClient.serviciosEmpresas(),
  })
  const bills = useQuery({
    queryKey: ['sp-facturas', provider, state, search],
    queryFn: ({ signal }) => apiClient.serviciosFacturas({ empresa: provider, estado: state, texto: search }, signal),
    placeholderData: keepPreviousData,
  })

  return {
    ...filters,
    search,
    providerName: providers.data?.find(({ empresa }) => empresa === provider)?.nombre,
    isFiltered: Boolean(provider || state || search),
    change,
    clear: () => change(NO_FILTERS),
    summary,
    providers,
    bills,
    refreshing: bills.isFetching || summary.isFetching,
    refresh: () => Promise.all([summary.refetch(), providers.refetch(), bills.refetch()]),
  }
}

export type UtilityBills = ReturnType<typeof useUtilityBills>
