import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { localStore } from '#base/storage.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { Id } from '#core/api/commonRecords.ts'
import { AuthRequired } from '#core/api/errors.ts'
import { writesAnswered } from '#core/api/request.ts'
import { meQuery } from '#core/session.ts'
import { allAgree, guardingChecks } from '../fields/useLeaveCheck.ts'
import { departureStore } from './departure.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'estudio'> {}
}

export const firmQuery = queryOptions({ queryKey: ['estudio'], queryFn: () => apiClient.estudio() })

/** Every screen drops the figures of the previous company and asks again. */
export async function applyCompanySwitch(cache: QueryClient, empresa: string | null) {
  await cache.cancelQueries()
  cache.setQueryData(meQuery.queryKey, (user) => user && { ...user, empresa })
  resetUserData(cache)
}

export function resetUserData(cache: QueryClient) {
  void cache.resetQueries({ predicate: ({ queryKey }) => queryKey[0] !== 'me' })
}

const clientsKey = (username = '') => `brivok.con-clientes.${username}`

/** Whether the user has ever gone from client to client here, and so must always see whose books are open. */
export const changesClients = (username?: string) => localStore.get(clientsKey(username)) !== null

/** Moves an accountant to another client of the firm, and to its start page, unless a form on screen is to stay. */
export async function switchFirmCompany(cache: QueryClient, orgId: Id) {
  if (!(await allAgree(guardingChecks()))) return
  const current = (await cache.ensureQueryData(firmQuery)).empresas.find(({ actual }) => actual)
  // What is still being saved would land in the other client's books.
  await writesAnswered()
  await apiClient.estudioCambiar(orgId)
  localStore.set(clientsKey(cache.getQueryData(meQuery.queryKey)?.username), '1')
  departureStore.set({ of: 'company', from: String(current?.org_id), to: String(orgId) })
}

/** Rejects while the session is still open on the server. */
export async function signOut() {
  try {
    await apiClient.logout()
  } catch (error) {
    if (!(error instanceof AuthRequired)) throw error
  }
  departureStore.set({ of: 'user' })
}
