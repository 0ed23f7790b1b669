import { hashKey } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { type BankFilters, combineBankFilters } from './bankFilters.ts'
import { type BankReport, fetchBankReport, isCompleteReport } from './bankReport.ts'
import type { BanksOptions } from './useBanksPage.ts'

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
    fetchPage: (page, signal) => fetchBankReport(parameters, page, signal),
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
    /** Whether the page can fetch data. False in a preview with `initialData`, which shows only that data. */
    live,
    /** Undefined while the first response is loading, and after an error. */
    report,
    /**
     * The last successful report. The filters take the names of banks and accounts from it, so that they stay usable
     * after an error.
     */
    lastReport: list.data ?? lastReport,
  }
}
