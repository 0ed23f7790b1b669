import { hashKey } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { type BankFilters, combineBankFilters } from './bankFilters.ts'
import { type BankReport, fetchReport, isCompleteReport } from './bankReport.ts'
import type { BanksOptions } from './useBanks.ts'

type Source = Pick<BanksOptions, 'preview' | 'filtros' | 'initialData' | 'company'>

export function useBankReport(pageFilters: BankFilters, { preview, filtros, initialData, company }: Source) {
  const validInitialData = isCompleteReport(initialData) ? initialData : undefined
  const filterContext = { filtros, period: validInitialData?.periodo, company }
  const parameters = combineBankFilters(pageFilters, filterContext)
  const parametersKey = hashKey(['banks', parameters])
  const matchesInitialData = parametersKey === hashKey(['banks', combineBankFilters({}, filterContext)])
  // `parameters` is a new object in every render, so depend on its key instead.
  const seed = useMemo(
    () => (validInitialData && matchesInitialData ? { ...validInitialData, parameters } : undefined),
    [validInitialData, matchesInitialData, parametersKey],
  )
  const live = !(preview && validInitialData)

  const list = usePagedList({
    queryKey: ['banks', parameters],
    fetchPage: (page, signal) => fetchReport(parameters, page, signal),
    parsePage: ({ movimientos, cantidad, paginas }) => ({ rows: movimientos, total: cantidad, pages: paginas }),
    keyOf: (_, position) => position,
    seed,
    enabled: live,
    staleTime: 60_000,
  })

  const report = dataUnlessFailed(list)
  const [lastReport, setLastReport] = useState<BankReport>()
  if (list.data && list.data !== lastReport) setLastReport(list.data)

  return {
    list,
    parameters,
    /** Whether other data can be requested. False in a preview with its own data, which has no filters. */
    live,
    /** Undefined while the first response is loading, and after an error. */
    report,
    /**
     * The last successful report, used only for the names of banks and accounts. After an error, the filters must stay
     * usable, so that the user can undo the one that failed.
     */
    lastReport: list.data ?? lastReport,
  }
}
