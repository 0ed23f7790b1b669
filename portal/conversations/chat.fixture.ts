import { setImmediate as nextTick } from 'node:timers/promises'
import { afterEach, beforeEach, vi } from 'vitest'
import { apiClient } from '#core/api/apiClient.ts'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { createDemoApp } from '#demo/app.ts'
import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import { getConversation } from './conversationStore.ts'
import type { MessagePart } from './messageTypes.ts'
import { resetChat } from './resetChat.ts'

function createMemoryStorage() {
  const stored = new Map<string, string>()
  return {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    removeItem: (key: string) => stored.delete(key),
    key: (index: number) => [...stored.keys()][index],
    get length() {
      return stored.size
    },
  }
}

/** Replaces the timers with fake ones, which advance only while a test awaits `advanceTimersUntil`. */
export function installFakeTimers() {
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    vi.stubGlobal('localStorage', createMemoryStorage())
  })
  afterEach(() => {
    resetChat({ kind: 'user' })
    vi.useRealTimers()
  })
}

export async function advanceTimersUntil(condition: () => unknown) {
  const end = performance.now() + STEP_LIMIT_MS
  while (!condition()) {
    if (performance.now() > end) throw new Error(`Waited in vain for: ${condition}`)
    await nextTick()
    await vi.advanceTimersByTimeAsync(50)
  }
}

export async function advanceTimersUntilSettled<T>(promise: Promise<T>): Promise<T> {
  let over = false
  promise
    .catch(() => {})
    .then(() => {
      over = true
    })
  await advanceTimersUntil(() => over)
  return promise
}

function describePart(part: MessagePart): string {
  if (part.kind === 'text') return part.text
  if (part.kind === 'error') return `[error ${part.motivo ?? part.message}]`
  return 'name' in part ? `[${part.kind} ${part.name}]` : `[${part.kind}]`
}

/** Returns one line for each message. */
export function transcriptLines(id: string): string[] {
  return getConversation(id).messages.map((message) =>
    message.role === 'user' ? `> ${message.text}` : message.parts.map(describePart).join(' '),
  )
}

/** Simulates another browser tab. Loads all modules again, so that both tabs share only the browser's storage. */
export async function simulateOtherTab() {
  vi.resetModules()
  const [sending, store, loading, stopping, parts] = await Promise.all([
    import('./sending.ts'),
    import('./conversationStore.ts'),
    import('./loading.ts'),
    import('./stopping.ts'),
    import('./messageParts.ts'),
  ])
  return { ...sending, ...store, ...loading, ...stopping, ...parts }
}

type Interception = { path: RegExp; respond: (pass: () => Promise<Response>) => Promise<Response> }

export const failWithNetworkError = () => Promise.reject(new TypeError('Failed to fetch'))

/** Redirects the page's requests to a demonstration server, and creates a conversation there. */
export async function connectToDemoServer() {
  const { app, demo, faults } = await createDemoApp({ pace: 0 })
  const credentials = JSON.stringify({ username: 'admin@demo.test', password: DEMO_PASSWORD })
  const login = await app.request('/api/auth/login', { method: 'POST', body: credentials })
  const cookie = login.headers.get('set-cookie')?.split(';')[0] ?? ''
  const interceptions: Interception[] = []
  const requests: string[] = []

  async function request(path: string, init: RequestInit = {}) {
    const headers = new Headers(init.headers)
    headers.set('cookie', cookie)
    return app.request(path, { ...init, headers })
  }

  vi.stubGlobal('fetch', async (path: string, init: RequestInit = {}) => {
    const signal = init.signal ?? undefined
    signal?.throwIfAborted()
    requests.push(`${init.method ?? 'GET'} ${path}`)
    const due = interceptions.findIndex((one) => one.path.test(path))
    const [interception] = due < 0 ? [] : interceptions.splice(due, 1)
    const response = await (interception ? interception.respond(() => request(path, init)) : request(path, init))
    return new Response(response.body?.pipeThrough(new TransformStream(), { signal }), response)
  })

  const { id } = await apiClient.createConversation()
  return {
    id,
    demo,
    faults,
    requests,
    /** Sends a request as another device would. */
    request,
    /**
     * Lets `respond` answer the next request for `path`. `respond` can call `pass` to forward the request to the
     * server.
     */
    once: (path: RegExp, respond: Interception['respond']) => void interceptions.push({ path, respond }),
    release: () => request('/__demo/conversations/release', { method: 'POST' }),
    async recordedQuestions() {
      const { messages } = await apiClient.history(id)
      return messages.filter((row) => row.role === 'user')
    },
  }
}

export type DemoLink = Awaited<ReturnType<typeof connectToDemoServer>>
