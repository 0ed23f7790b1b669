import { queryOptions } from '@tanstack/react-query'
import { anyResponse, recordIn, responseWith } from '#core/api/responseChecks.ts'
import { createOperationalApi, path, withQuery } from '../../shared/operationalApi.ts'
import { findObligationState } from './firmRules.ts'
import type { ExternalAccountant, FirmBoard, FirmObligations, ObligationUpdate } from './records.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'estudio-tablero' | 'estudio-obligaciones'> {}
}

const { get, post: postFirmJson } = createOperationalApi(path`/estudio`)

const fetchFirmBoard = (signal?: AbortSignal) =>
  get(path`/tablero`, responseWith<FirmBoard>({ resumen: 'record', clientes: 'rows' }), { signal })

const fetchFirmObligations = (periodo: string, signal?: AbortSignal) =>
  get(
    withQuery(path`/obligaciones`, { periodo }),
    responseWith<FirmObligations>({ resumen: 'record', clientes: 'rows' }),
    { signal },
  )

/**
 * Changes the state of a filing. Throws if the state is no longer the one that the user saw (`shown`): if a colleague
 * has already changed it, the new state could be a step back.
 */
export async function updateObligation(update: ObligationUpdate, shown: string) {
  const { clientes } = await fetchFirmObligations(update.periodo)
  const client = clientes.find(({ org_id }) => org_id === update.org_id)
  const currentState = client?.obligaciones.find(({ clave }) => clave === update.clave)?.estado ?? shown
  if (currentState !== shown)
    throw new Error(
      `No cambiamos esta obligación: alguien ya la pasó a «${findObligationState(currentState)?.label ?? currentState}».`,
    )
  return postFirmJson(path`/obligaciones`, update, anyResponse, { idempotent: true })
}

const fetchAccountants = async () => (await fetchFirmBoard()).contadores ?? []

export const inviteAccountant = (email: string) =>
  postFirmJson(path`/invitar-contador`, { email }, recordIn<ExternalAccountant>('contador'), {
    wasApplied: async () => (await fetchAccountants()).find(({ username }) => username === email),
  })

export const revokeAccountant = (username: string) =>
  postFirmJson(path`/revocar-contador`, { username }, anyResponse, {
    wasApplied: async () => (await fetchAccountants()).every((one) => one.username !== username),
  })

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

/** The cache keys of everything that lists the firm's companies, including the top bar. */
export const FIRM_KEYS = ['estudio-tablero', 'estudio-obligaciones', 'estudio'] as const
