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
  return { response: fetchRemote('https://brivok.test/api/events', { signal }), request, body, respond }
}

test('a stream arrives piece by piece, and cancelling its reader ends the request', async () => {
  const { response, request, body, respond } = send()
  respond(200)
  body.write('data: 1')
  const reader = (await response).body?.getReader()
  expect(String((await reader?.read())?.value)).toBe('data: 1')
  expect(request.abort).not.toHaveBeenCalled()
  await reader?.cancel()
  expect(request.abort).toHaveBeenCalled()
})

test('an interrupted body is an error, not a short response', async () => {
  const { response, body, respond } = send()
  respond(200)
  body.write('fecha;impor')
  body.destroy(new Error('net::ERR_CONNECTION_RESET'))
  await expect((await response).text()).rejects.toThrow()
})

test('a redirect is returned as the response', async () => {
  const { response, request } = send()
  request.emit('redirect', 303, 'GET', 'https://login.test/')
  request.emit('error', new Error('Redirect was cancelled'))
  expect([(await response).status, (await response).headers.get('location')]).toEqual([303, 'https://login.test/'])
})

test('a response may have no body, or any file name', async () => {
  const { response, respond } = send()
  respond(204, { 'content-disposition': 'attachment; filename="Año – €.pdf"' })
  expect((await response).headers.get('content-disposition')).toContain('Año %E2%80%93 %E2%82%AC.pdf')
})

test('the signal aborts a hanging request', async () => {
  const stop = new AbortController()
  const { response, request } = send(stop.signal)
  stop.abort(new Error('enough'))
  await expect(response).rejects.toThrow('enough')
  expect(request.abort).toHaveBeenCalled()
})
