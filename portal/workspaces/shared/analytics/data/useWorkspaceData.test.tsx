/*
 * Runs the hook against a real React Query cache and a fake server whose answers the test releases
 * by hand, to check when data handed in as `payload` is shown, kept or requested again. Each test
 * begins with `start`, whose `fetch` queues every request with an unresolved promise. `respond`
 * then settles the request at the head of that queue, so a test must answer requests in the order
 * the hook sends them.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import type { Query } from '#core/api/path.ts'
import { refetchAfterWrite } from '#core/cacheKeys.ts'
import { createPaging } from './createPaging.ts'
import { useWorkspaceData } from './useWorkspaceData.ts'

/**
 * Every dataset claims two rows at one per page, so `createPaging` computes Math.ceil(2 / 1) = 2
 * pages, however many rows are passed.
 */
const dataset = (...filas: string[]) => ({ filas, total_filas: 2, limite: 1 })
type Data = ReturnType<typeof dataset>
type Props = { payload?: Data; moneda: string }

/** Renders the hook with a server that responds only when the test calls `respond`. */
async function start(initialProps: Props, cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })) {
  const waiting: Array<{ query: Query } & PromiseWithResolvers<Data>> = []
  function fetch(query: Query, signal?: AbortSignal) {
    const request = { query, ...Promise.withResolvers<Data>() }
    waiting.push(request)
    // An aborted request leaves the queue, or it would block the head and `respond` would never
    // reach the live one. The `includes` check matters because an answered request has index -1,
    // and `splice(-1, 1)` would drop the last waiting request instead.
    signal?.addEventListener('abort', () => waiting.includes(request) && waiting.splice(waiting.indexOf(request), 1))
    return request.promise
  }
  async function respond(query: Query, data: object) {
    await expect.poll(() => waiting[0]?.query).toEqual(query)
    waiting.shift()?.resolve(data as Data)
  }
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={cache}>{children}</QueryClientProvider>
  )
  const paging = createPaging<string>(String)
  const hook = await renderHook(
    ({ payload, moneda }: Props = initialProps) =>
      useWorkspaceData({ name: 'jobs', fetch, payload, paging, query: { moneda }, initialQuery: { moneda: 'ARS' } }),
    { initialProps, wrapper },
  )
  // `rows` is a function so that `expect.poll` reads the latest render on each attempt.
  return { ...hook, cache, respond, rows: () => hook.result.current.rows }
}

test("the widget's data is not requested again, and stays labeled with its own parameters while another loads", async () => {
  const { result, rerender, respond, rows } = await start({ payload: dataset('pesos'), moneda: 'ARS' })
  expect(rows()).toEqual(['pesos'])
  const d = dataset('pesos de hoy')
  await rerender({ payload: d, moneda: 'ARS' })
  expect(rows()).toEqual(['pesos de hoy'])

  // Passing the same `d` leaves the currency as the only change.
  await rerender({ payload: d, moneda: 'USD' })
  expect(result.current).toMatchObject({ isPreviousData: true, dataQuery: { moneda: 'ARS' }, rows: ['pesos de hoy'] })
  // `filas` is a string here, not an array, which must surface as an error and also remove the old
  // ARS rows.
  await respond({ moneda: 'USD', pagina: 1 }, { filas: 'nada' })
  await expect.poll(() => result.current.error).toBeTruthy()
  expect(result.current.data).toBeUndefined()
  result.current.refetch()
  await respond({ moneda: 'USD', pagina: 1 }, dataset('dólares'))
  await expect.poll(() => result.current).toMatchObject({ dataQuery: { moneda: 'USD' }, rows: ['dólares'] })
})

test('widget data that arrives after a write is requested again, because it may be older', async () => {
  const { rerender, cache, respond, rows } = await start({ payload: dataset('debe'), moneda: 'ARS' })
  // Not awaited, because the request it triggers is answered only by the `respond` below.
  void refetchAfterWrite(cache, ['jobs'])
  await respond({ moneda: 'ARS', pagina: 1 }, dataset('pagó'))
  await expect.poll(rows).toEqual(['pagó'])
  await rerender({ payload: dataset('todavía debe'), moneda: 'ARS' })
  await respond({ moneda: 'ARS', pagina: 1 }, dataset('pagó'))
  await expect.poll(rows).toEqual(['pagó'])
})

test('newer widget data and a write refresh every loaded page; receiving the same data again changes nothing', async () => {
  const { result, rerender, unmount, cache, respond, rows } = await start({ moneda: 'ARS' })
  async function answerBoth(version: number) {
    await respond({ moneda: 'ARS', pagina: 1 }, dataset(`a${version}`))
    // Page 2 has to be asked for only once; in rounds 2 and 3 the hook requests both pages itself,
    // one after the other.
    if (version === 1) {
      await expect.poll(rows).toHaveLength(1)
      result.current.footer.onLoadMore()
    }
    await respond({ moneda: 'ARS', pagina: 2 }, dataset(`b${version}`))
    await expect.poll(rows).toEqual([`a${version}`, `b${version}`])
  }
  await answerBoth(1)

  const d = dataset('a2')
  await rerender({ payload: d, moneda: 'ARS' })
  // The payload replaces page 1 at once, while page 2 keeps its old row until the refetch.
  expect(rows()).toEqual(['a2', 'b1'])
  await answerBoth(2)
  void refetchAfterWrite(cache, ['jobs'])
  await answerBoth(3)

  await unmount()
  // `d` still holds 'a2', so seeing 'a3' proves that a remount does not let an already used
  // payload overwrite newer cached pages.
  expect((await start({ payload: d, moneda: 'ARS' }, cache)).rows()).toEqual(['a3', 'b3'])
})
