import { EventEmitter } from 'node:events'
import { PassThrough } from 'node:stream'
import type { ClientRequest, Session } from 'electron'
import { expect, test, vi } from 'vitest'
import { createSessionFetch } from './session-fetch.ts'

function send(signal?: AbortSignal) {
  const body = new PassThrough()
  const request = Object.assign(new EventEmitter(), { end() {}, abort: vi.fn(() => body.destroy()) })
  const fetchRemote = createSessionFetch({ request: () => request as unknown as ClientRequest }, {} as Session)
  const respond = (statusCode: number, headers = {}) =>
    request.emit('response', Object.assign(body, { statusCode, headers }))
  return { answer: fetchRemote('https://brivok.test/api/events', { signal }), request, body, respond }
}

test('a stream passes piece by piece, and the line is cut when its reader leaves', async () => {
  const { answer, request, body, respond } = send()
  respond(200)
  body.write('data: 1')
  const reader = (await answer).body?.getReader()
  expect(String((await reader?.read())?.value)).toBe('data: 1')
  expect(request.abort).not.toHaveBeenCalled()
  await reader?.cancel()
  expect(request.abort).toHaveBeenCalled()
})

test('a body that breaks off is a failure, not a short answer', async () => {
  const { answer, body, respond } = send()
  respond(200)
  body.write('fecha;impor')
  body.destroy(new Error('net::ERR_CONNECTION_RESET'))
  await expect((await answer).text()).rejects.toThrow()
})

test('a redirect is the answer', async () => {
  const { answer, request } = send()
  request.emit('redirect', 303, 'GET', 'https://login.test/')
  request.emit('error', new Error('Redirect was cancelled'))
  expect([(await answer).status, (await answer).headers.get('location')]).toEqual([303, 'https://login.test/'])
})

test('an answer without a body, or with any file name, gets through', async () => {
  const { answer, respond } = send()
  respond(204, { 'content-disposition': 'attachment; filename="Año – €.pdf"' })
  expect((await answer).headers.get('content-disposition')).toContain('Año %E2%80%93 %E2%82%AC.pdf')
})

test('the signal ends a request that hangs', async () => {
  const stop = new AbortController()
  const { answer, request } = send(stop.signal)
  stop.abort(new Error('enough'))
  await expect(answer).rejects.toThrow('enough')
  expect(request.abort).toHaveBeenCalled()
})
