import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { asRecord, isRecord } from '#base/values.ts'
import { apiClient } from '#core/api/apiClient.ts'
import { getLanguage } from '#locale/language.ts'
import { operationalTexts } from '#locale/texts/operational.ts'
import { textsIn } from '#locale/translate.ts'
import type { Period } from './periods.ts'

export const RECONCILE_KEYS = ['recon-matches', 'reconcile'] as const

const areRows = (value: unknown) => Array.isArray(value) && value.every(isRecord)

/** An answer without its lists would read as "nothing is open". */
async function checked<Answer>(request: Promise<Answer>, isWhole: (answer: Answer) => boolean) {
  const answer = await request
  if (answer && isWhole(answer)) return answer
  throw new Error(textsIn(getLanguage(), operationalTexts)('op.unexpected_answer'))
}

export const periodQuery = ({ desde, hasta }: Period) =>
  queryOptions({
    queryKey: ['reconcile', [desde, hasta]],
    queryFn: () =>
      checked(apiClient.reconcile(desde, hasta), ({ periodo, ventas, liquidaciones, detalle }) => {
        const { pendientes, sin_identificar, ventas_con_diferencia } = asRecord(detalle)
        const lists = [pendientes, sin_identificar, ventas_con_diferencia]
        return areRows([periodo, ventas, liquidaciones]) && lists.every(areRows)
      }),
    placeholderData: keepPreviousData,
  })

export const matchesQuery = queryOptions({
  queryKey: ['recon-matches'],
  queryFn: () => checked(apiClient.reconMatches(), areRows),
})

export const reconcilersQuery = queryOptions({
  queryKey: ['reconcilers'],
  queryFn: () => checked(apiClient.reconcilers(), ({ conciliadores }) => areRows(conciliadores)),
})
