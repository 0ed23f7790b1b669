import { hashKey } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { usePagedList } from '#kit/lists/usePagedList.ts'
import { dataUnlessFailed } from '../../shared/page/queryState.ts'
import { type BankFilters, bankParameters } from './bankFilters.ts'
import { type BankReport, fetchReport, isCompleteReport } from './bankReport.ts'
import type { BanksSetting } from './useBanks.ts'

type Source = Pick<BanksSetting, 'preview' | 'filtros' | 'initialData' | 'company'>

export function useBankReport(own: BankFilters, { preview, filtros, initialData, company }: Source) {
  const given = isCompleteReport(initialData) ? initialData : undefined
  const surroundings = { filtros, period: given?.periodo, company }
  const parameters = bankParameters(own, surroundings)
  const parametersKey = hashKey(['banks', parameters])
  const matchesInitialData = parametersKey === hashKey(['banks', bankParameters({}, surroundings)])
  // `asking` stands for the parameters, which are a new object at every render.
  const seed = useMemo(
    () => (given && matchesInitialData ? { ...given, parameters } : undefined),
    [given, matchesInitialData, parametersKey],
  )
  const live = !(preview && given)

  const list = usePagedList({
    queryKey: ['banks', parameters],
    fetchPage: (page, signal) => fetchReport(parameters, page, signal),
    read: ({ movimientos, cantidad, paginas }) => ({ rows: movimientos, total: cantidad, pages: paginas }),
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
    /** False in a preview with data of its own, which offers nothing that would ask the server. */
    live,
    /** Absent while the first answer is awaited, and after a failure. */
    report,
    /** Only for the names of banks and accounts: the filter that failed must stay in reach, to be taken back. */
    lastReport: list.data ?? lastReport,
  }
}
