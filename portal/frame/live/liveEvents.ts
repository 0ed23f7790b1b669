import { localStore } from '#base/storage.ts'
import { asRecord, asText, parseJson } from '#base/values.ts'
import { apiUrl, path } from '#core/api/path.ts'
import type { CacheName } from '#core/cacheKeys.ts'
import { createKeyBatcher } from './keyBatcher.ts'

const RECONNECT_MS = 5000

/**
 * The lists of running answers and tasks. An empty list is not polled, so an event must refetch it when work begins.
 */
const RUNNING_WORK: CacheName[] = ['active-runs', 'tasks-active']
const BOARD: CacheName[] = ['board', 'widget', 'obj-rows']
/**
 * The table, matches and exceptions of a reconciliation run. Refetch them together with the run's summary, because
 * their figures must agree.
 */
const RECONCILIATION_RUN: CacheName[] = [
  'bank-accounting',
  'bank-workspace',
  'bank-groups',
  'bank-history',
  'reconcile-control',
]
const DOCUMENTS: CacheName[] = ['documents', 'memory', 'facets', 'sp-empresas', 'sp-resumen', 'sp-facturas', ...BOARD]

/** For each kind of event, the cached queries to refetch. They are named by the first element of their keys. */
const LIVE_EVENT_KEYS = new Map<string, CacheName[]>([
  ['job_started', ['jobs', ...RUNNING_WORK]],
  [
    'job_done',
    ['jobs', 'banks', 'bank-dashboard', 'invoicing', 'reconcile', 'recon-matches', ...DOCUMENTS, ...RUNNING_WORK],
  ],
  ['job_failed', ['jobs', ...RUNNING_WORK]],
  ['documents', DOCUMENTS],
  ['task_done', [...BOARD, ...RUNNING_WORK, 'task']],
  ['chat_notice', RUNNING_WORK],
])

/**
 * In a `chat_notice`, `ref` is the conversation's id. In a `reconcile` event, `mensaje` is the progress of the run, as
 * JSON text.
 */
type LiveEvent = { tipo?: unknown; ref?: unknown; mensaje?: unknown }

function getStaleCacheNames(event: LiveEvent): CacheName[] {
  if (event.tipo !== 'reconcile') return LIVE_EVENT_KEYS.get(asText(event.tipo)) ?? []
  const { stage } = asRecord(parseJson(asText(event.mensaje)))
  return stage === 'done' || stage === 'error'
    ? [...RECONCILIATION_RUN, 'bank-dashboard', 'reconcile', 'recon-matches', 'reconcilers']
    : ['reconcilers']
}

function notifyScreens(event: LiveEvent) {
  if (event.tipo === 'chat_notice' && event.ref)
    dispatchEvent(new CustomEvent('brivok:chat-notice', { detail: event.ref }))
  if (event.tipo === 'reconcile') dispatchEvent(new CustomEvent('brivok:reconcile', { detail: event }))
}

/**
 * Receives the server's events, beginning after the last one that this user has received. Returns a function that
 * closes the connection.
 */
export function subscribeToLiveEvents(streamKey: string, onStale: (keys: CacheName[]) => unknown): () => void {
  const cursorKey = `brivok.live.cursor:${streamKey}`
  const batcher = createKeyBatcher(onStale)
  let cursor = localStore.get(cursorKey) ?? '0'
  let source: EventSource | undefined
  let reconnect: ReturnType<typeof setTimeout> | undefined

  function receive({ lastEventId, data }: MessageEvent<string>) {
    if (lastEventId) {
      cursor = lastEventId
      localStore.set(cursorKey, cursor)
    }
    const event = asRecord(parseJson(data))
    notifyScreens(event)
    batcher.add(getStaleCacheNames(event))
  }

  function close() {
    clearTimeout(reconnect)
    source?.close()
  }

  /**
   * Opens the event stream, unless the tab is hidden: a browser has only six connections for all tabs. When the tab
   * becomes visible again, the server sends the events since `cursor`.
   */
  function open() {
    close()
    if (document.hidden) return
    source = new EventSource(apiUrl(path`/events?cursor=${cursor}`))
    source.onmessage = receive
    // Do not rely on the browser to reconnect: it stops after an error response, and would send an outdated cursor.
    source.onerror = () => {
      close()
      reconnect = setTimeout(open, RECONNECT_MS)
    }
  }

  open()
  document.addEventListener('visibilitychange', open)
  return () => {
    document.removeEventListener('visibilitychange', open)
    close()
    batcher.close()
  }
}
