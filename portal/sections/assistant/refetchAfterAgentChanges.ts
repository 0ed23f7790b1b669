import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useStore } from '#base/store.ts'
import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { finishedApprovalCount } from '#conversations/finishedApprovalCount.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { CHANGED_BY_AGENT } from '#conversations/refreshDataChangedByAgent.ts'
import { type CacheName, refetchAfterWrite, type StaleKeys } from '#core/cacheKeys.ts'
import { latestAnswer } from './latestAnswer.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'invoicing' | 'commerce' | 'banks'> {}
}

const BANK_KEYS: StaleKeys = ['bank-dashboard', 'bank-accounting', 'bank-workspace', 'bank-groups']
export const SECTION_KEYS: StaleKeys = ['board', 'widget', ...BANK_KEYS, 'bank-history']
export const SCREEN_KEYS: StaleKeys = ['invoicing', 'commerce', 'documents', 'platforms', 'banks', ...BANK_KEYS]

const READ_ONLY_TOOLS = new Set([
  'leer_conocimiento',
  'ver_tablero',
  'revisar_grafico',
  'buscar_web',
  'leer_pagina',
  'hora_actual',
  'plan',
  'leer_espacio',
  'listar_espacio',
  'estado_sistema',
  'buscar_conversaciones',
])

/**
 * Queries for the portal's frame and the filter bar, not for the data of the screen itself. Refetching
 * `two-factor-enrollment` would even create a new secret.
 */
const NEVER_REFRESHED: CacheName[] = [
  'me',
  'auth-status',
  'info',
  'appearance',
  'two-factor-enrollment',
  'menu-modules',
  'announcements',
  'sociedades',
  'memoria',
  'jobs',
  'active-runs',
  'tasks-active',
  'section-imports',
  'facets',
]

const activeQueryNames = (cache: QueryClient) =>
  cache
    .getQueryCache()
    .findAll({ type: 'active' })
    .map(({ queryKey }) => queryKey[0] as CacheName)
    .filter((name) => !NEVER_REFRESHED.includes(name))

const mayHaveChangedData = (part: MessagePart) => part.kind === 'tool' && part.ok && !READ_ONLY_TOOLS.has(part.name)

const countDataChanges = (cid?: string) =>
  latestAnswer(getConversation(cid).messages)?.parts.filter(mayHaveChangedData).length ?? 0

/** Refetches the data on screen after each step of the assistant that may have changed it, and when the answer ends. */
export function useRefetchAfterAgentChanges(
  cid: string | undefined,
  busy: boolean,
  keys: StaleKeys,
  wholeScreen: boolean,
) {
  const cache = useQueryClient()
  const writes = useStore(conversationStore, () => (busy ? countDataChanges(cid) : 0))
  const latest = useRef({ cid, writes: 0, busy: false })

  const refresh = useEffectEvent((except: StaleKeys) => {
    const stale = new Set([...keys, ...(wholeScreen ? activeQueryNames(cache) : [])])
    void refetchAfterWrite(cache, [...stale.difference(new Set(except))])
  })

  useEffect(() => {
    const before = latest.current
    latest.current = { cid, writes, busy }
    if (writes > (before.cid === cid ? before.writes : 0)) refresh([])
    // Skip `CHANGED_BY_AGENT`, because those queries are refetched after every answer anyway. Otherwise a section with
    // thirty widgets would send all their requests twice.
    else if (before.busy && !busy) refresh(CHANGED_BY_AGENT)
  }, [cid, writes, busy])

  // An action that the user approves changes data after the answer has ended.
  useEffect(() => finishedApprovalCount.subscribe(() => refresh(CHANGED_BY_AGENT)), [])
}
