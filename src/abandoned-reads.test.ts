import { expect, test, vi } from 'vitest'
import { abortAbandonedReads } from './abandoned-reads.ts'
import type { FetchRemote } from './session-fetch.ts'

test('if a page abandons its requests, only a GET is aborted, and the server never sees their numbers', () => {
  const events = { onBeforeSendHeaders: vi.fn(), onErrorOccurred: vi.fn() }
  const fetchRemote = vi.fn<FetchRemote>(() => new Promise(() => {}))
  const fetchForPage = abortAbandonedReads(events, fetchRemote)
  const beforeSendHeaders = events.onBeforeSendHeaders.mock.calls[0]?.[1]
  const errorOccurred = events.onErrorOccurred.mock.calls[0]?.[1]

  for (const [id, method] of ['GET', 'POST', 'GET'].entries()) {
    beforeSendHeaders(
      { id, requestHeaders: { accept: '*/*' } },
      ({ requestHeaders: headers }: { requestHeaders: HeadersInit }) =>
        fetchForPage('https://brivok.test/api/notes', { method, headers }),
    )
  }
  for (const id of [0, 1]) errorOccurred({ id })

  const sent = fetchRemote.mock.calls.map(([, request]) => request)
  expect(sent.map((request) => Boolean(request?.signal?.aborted))).toEqual([true, false, false])
  expect(sent.map((request) => [...new Headers(request?.headers)])).toEqual(Array(3).fill([['accept', '*/*']]))
})
