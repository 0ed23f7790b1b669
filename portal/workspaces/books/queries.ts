import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { useMemo } from 'react'
import { addErrorReason } from '#core/api/errors.ts'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import type { BookPeriod } from '#core/api/ledgerRecords.ts'
import { useWrites } from '../shared/page/useWrites.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'libros'> {}
}

export const FIGURES_STAY_FRESH_MS = 10_000

export const companiesQuery = queryOptions({
  queryKey: ['libros', 'empresas'],
  queryFn: async () => (await ledgerApi.empresas()).sociedades,
})

export const booksSummaryQuery = (sociedad: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'resumen'],
    queryFn: () => ledgerApi.resumen(sociedad),
    staleTime: 15_000,
  })

export const yearEndClosingsQuery = (sociedad: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'cierres'],
    queryFn: async () => (await ledgerApi.cierres(sociedad)).cierres,
    staleTime: 15_000,
  })

export const chartOfAccountsQuery = (sociedad: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'plan'],
    queryFn: async () => (await ledgerApi.plan(sociedad)).cuentas,
  })

export const entryQuery = (sociedad: string, id: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'asiento', id],
    queryFn: () => ledgerApi.asiento(sociedad, id),
    staleTime: 0,
  })

export const fetchLedger = (sociedad: string, cuenta: string, { desde, hasta }: BookPeriod, pagina: number) =>
  ledgerApi.mayor(sociedad, { cuenta, desde, hasta, pagina })

const REPORT_OPTIONS = { staleTime: FIGURES_STAY_FRESH_MS, placeholderData: keepPreviousData }

/** If a date is empty, the server chooses it. The same holds for `financialStatementsQuery`. */
export const trialBalanceQuery = (sociedad: string, { desde, hasta }: BookPeriod) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'sumas', desde, hasta],
    queryFn: () => ledgerApi.sumasSaldos(sociedad, { desde, hasta }),
    ...REPORT_OPTIONS,
  })

export const financialStatementsQuery = (sociedad: string, { desde, hasta }: BookPeriod) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'estados-contables', desde, hasta],
    queryFn: () => ledgerApi.estadosContables(sociedad, { desde, hasta }),
    ...REPORT_OPTIONS,
  })

/**
 * Wraps a request whose result is needed before a write. If the request fails, the error message says that nothing was
 * saved.
 */
export const requireBeforeWriting = <Data>(request: Promise<Data>) =>
  request.catch((error): never => {
    throw new Error(addErrorReason('No guardamos nada, porque no pudimos consultar los datos actuales.', error))
  })

/**
 * Returns the cache keys to refresh after a write: it may change any figure of this company's books, but none of
 * another company's.
 */
export const bookCacheKeys = (sociedad: string) => [['libros', sociedad]] as const

export const useBookWrites = (sociedad: string) => useWrites(useMemo(() => bookCacheKeys(sociedad), [sociedad]))
