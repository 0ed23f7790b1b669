import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { useMemo } from 'react'
import { asRecord } from '#base/values.ts'
import { type AnswerCheck, listIn, replyWith } from '#core/api/answers.ts'
import { UnexpectedAnswer, withReason } from '#core/api/errors.ts'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import type {
  AccountLedger,
  BookPeriod,
  LedgerAccount,
  LedgerCompany,
  YearEndClosing,
} from '#core/api/ledgerRecords.ts'
import { useWrites } from '../shared/page/useWrites.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'libros'> {}
}

export const FIGURES_STAY_FRESH_MS = 10_000

/** An answer without its lists is a failure, not books without accounts or entries. */
async function holding<Data>(answer: Promise<unknown>, check: AnswerCheck<Data>): Promise<Data> {
  const data = check(asRecord(await answer))
  if (data === undefined) throw new UnexpectedAnswer()
  return data
}

export const having = <Reply>(answer: Promise<Reply>, fields: Parameters<typeof replyWith<Reply>>[0]) =>
  holding(answer, replyWith<Reply>(fields))

export const companiesQuery = queryOptions({
  queryKey: ['libros', 'empresas'],
  queryFn: () => holding(ledgerApi.empresas(), listIn<LedgerCompany>('sociedades')),
})

export const summaryQuery = (sociedad: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'resumen'],
    queryFn: () => having(ledgerApi.resumen(sociedad), { puede: 'record', ejercicios: 'rows', periodos: 'rows' }),
    staleTime: 15_000,
  })

export const closingsQuery = (sociedad: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'cierres'],
    queryFn: () => holding(ledgerApi.cierres(sociedad), listIn<YearEndClosing>('cierres')),
    staleTime: 15_000,
  })

export const chartQuery = (sociedad: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'plan'],
    queryFn: () => holding(ledgerApi.plan(sociedad), listIn<LedgerAccount>('cuentas')),
  })

export const entryQuery = (sociedad: string, id: string) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'asiento', id],
    queryFn: () => readEntry(sociedad, id),
    staleTime: 0,
  })

export const readEntry = (sociedad: string, id: string) => having(ledgerApi.asiento(sociedad, id), { lineas: 'rows' })

export const readLedger = (sociedad: string, cuenta: string, { desde, hasta }: BookPeriod, pagina: number) =>
  having<AccountLedger>(ledgerApi.mayor(sociedad, { cuenta, desde, hasta, pagina }), {
    cuenta: 'record',
    filas: 'rows',
  })

const REPORT = { staleTime: FIGURES_STAY_FRESH_MS, placeholderData: keepPreviousData }

/** In both reports an empty date leaves that bound to the server. */
export const trialBalanceQuery = (sociedad: string, { desde, hasta }: BookPeriod) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'sumas', desde, hasta],
    queryFn: () => having(ledgerApi.sumasSaldos(sociedad, { desde, hasta }), { filas: 'rows' }),
    ...REPORT,
  })

export const statementsQuery = (sociedad: string, { desde, hasta }: BookPeriod) =>
  queryOptions({
    queryKey: ['libros', sociedad, 'estados-contables', desde, hasta],
    queryFn: () =>
      having(ledgerApi.estadosContables(sociedad, { desde, hasta }), {
        situacionPatrimonial: 'record',
        resultados: 'record',
      }),
    ...REPORT,
  })

/** For a reading that a write begins with. Its failure must not be told as a write that may have been done. */
export const beforeWriting = <Data>(reading: Promise<Data>) =>
  reading.catch((error): never => {
    throw new Error(withReason('No guardamos nada porque no pudimos leer lo que ya está guardado.', error))
  })

/** Any write may change any figure of that company's books, and none of another's. */
export const keysOf = (sociedad: string) => [['libros', sociedad]] as const

export const useBookWrites = (sociedad: string) => useWrites(useMemo(() => keysOf(sociedad), [sociedad]))
