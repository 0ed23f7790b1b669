import { queryOptions } from '@tanstack/react-query'
import { anyReply, recordIn, replyWith } from '#core/api/answers.ts'
import { createOperationalApi, path, withQuery } from '../../shared/operationalApi.ts'
import type { ExternalAccountant, FirmBoard, FirmObligations, ObligationUpdate } from './records.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'estudio-tablero' | 'estudio-obligaciones'> {}
}

const { get, post: postFirmJson } = createOperationalApi(path`/estudio`)

const fetchFirmBoard = (signal: AbortSignal) =>
  get(path`/tablero`, replyWith<FirmBoard>({ resumen: 'record', clientes: 'rows' }), { signal })

const fetchFirmObligations = (periodo: string, signal: AbortSignal) =>
  get(
    withQuery(path`/obligaciones`, { periodo }),
    replyWith<FirmObligations>({ resumen: 'record', clientes: 'rows' }),
    { signal },
  )

export const updateObligation = (update: ObligationUpdate) => postFirmJson(path`/obligaciones`, update, anyReply)

export const inviteAccountant = (email: string) =>
  postFirmJson(path`/invitar-contador`, { email }, recordIn<ExternalAccountant>('contador'))

export const revokeAccountant = (username: string) => postFirmJson(path`/revocar-contador`, { username }, anyReply)

export const firmBoardQuery = queryOptions({
  queryKey: ['estudio-tablero'],
  queryFn: ({ signal }) => fetchFirmBoard(signal),
  staleTime: 30_000,
})

export const obligationsQuery = (periodo: string) =>
  queryOptions({
    queryKey: ['estudio-obligaciones', periodo],
    queryFn: ({ signal }) => fetchFirmObligations(periodo, signal),
    staleTime: 20_000,
  })

/** Everything that lists the firm's companies, the top bar too. */
export const FIRM_KEYS = ['estudio-tablero', 'estudio-obligaciones', 'estudio'] as const
