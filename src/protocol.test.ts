import { expect, test, vi } from 'vitest'
import { STORED_FILE_POLICY, WIDGET_PAGE_POLICY, WIDGET_PAGE_SANDBOX } from '#core/contentPolicy.ts'
import { createAppHandler } from './protocol.ts'
import { scratchFolder } from './scratch-folder.fixture.ts'
import type { FetchRemote } from './session-fetch.ts'

const origins = { serverUrl: 'https://brivok.test', authOrigins: ['https://login.test'] }

function serve(response: () => Response = () => Response.json({})) {
  const at = scratchFolder({
    'secret.js': 'secret',
    'portal/index.html': '<head></head>',
    'portal/assets/a b.js': 'code',
    'portal/assets/LOGO.PNG': '',
    'portal/brivok-logo.svg': '',
    'portal/icons/x.svg': '',
  })
  const fetchRemote = vi.fn<FetchRemote>(async () => response())
  const handler = createAppHandler({ root: at('portal'), origins, fetchRemote })
  const request = (path: string, init?: RequestInit, initiatorOrigin?: string) =>
    handler(Object.assign(new Request(new URL(path, 'brivok://app'), init), { initiatorOrigin }))
  return { request, fetchRemote }
}

test.each([
  ['/bancos/cuentas?mes=2026-05', 200],
  ['/assets/a%20b.js', 200],
  ['/brivok-logo.svg', 200],
  ['/icons/x.svg', 404],
  ['/assets/LOGO.PNG', 404],
  ['/assets/', 404],
  ['/api', 404],
  ['/assets/missing.js', 503],
  ['/assets/..%2f..%2fsecret.js', 503],
  ['/assets/..%5c..%5csecret.js', 503],
  ['/assets/%e0.js', 503],
  ['brivok://other/api/info', 403],
])('%s gets the status %i without the network', async (path, status) => {
  const { request, fetchRemote } = serve()
  expect((await request(path)).status).toBe(status)
  expect(fetchRemote).not.toHaveBeenCalled()
})

test('a route gets the entry page with the public address, and files accept only GET', async () => {
  const { request } = serve()
  expect(await (await request('/c/abc-123')).text()).toContain(
    'name="brivok-public-origin" content="https://brivok.test"',
  )
  const head = await request('/assets/a%20b.js', { method: 'HEAD' })
  expect([head.body, ...head.headers.values()]).toEqual([null, 'text/javascript; charset=utf-8', 'nosniff'])
  expect((await request('/login', { method: 'POST' })).status).toBe(405)
})

test.each(['https://login.test', 'null'])('a page of %s never reaches the server', async (initiator) => {
  const { request, fetchRemote } = serve()
  expect((await request('/api/info', {}, initiator)).status).toBe(403)
  expect(fetchRemote).not.toHaveBeenCalled()
})

test("the relay passes on neither the page's credentials nor the server's cookies", async () => {
  const fromServer = { 'set-cookie': 's=1', 'content-encoding': 'gzip', 'content-length': '3', etag: 'v1' }
  const { request, fetchRemote } = serve(() => new Response(Buffer.from('hecho'), { status: 201, headers: fromServer }))
  const headers = { cookie: 'a=1', authorization: 'x', origin: 'brivok://app', 'x-zona-horaria': 'UTC' }
  const response = await request(
    '/api/notes?q=1#top',
    { method: 'POST', headers, body: Buffer.from('hola') },
    'brivok://app',
  )

  const [url, sent] = fetchRemote.mock.calls[0] ?? []
  expect([url, sent?.method, await new Response(sent?.body).text()]).toEqual([
    'https://brivok.test/api/notes?q=1',
    'POST',
    'hola',
  ])
  expect(Object.fromEntries(new Headers(sent?.headers))).toEqual({
    origin: 'https://brivok.test',
    referer: 'https://brivok.test/',
    'x-zona-horaria': 'UTC',
  })
  expect([response.status, [...response.headers], await response.text()]).toEqual([201, [['etag', 'v1']], 'hecho'])
})

test.each([
  ['/c/5?a=1#b', 302, 'brivok://app/c/5?a=1#b'],
  ['https://login.test/authorize', 302, 'https://login.test/authorize'],
  ['//evil.test/', 502, null],
  ['https://user@login.test/', 502, null],
])('a redirect to %s becomes %i %s', async (location, status, target) => {
  const response = await serve(() => new Response(null, { status: 302, headers: { location } })).request('/api/go')
  expect([response.status, response.headers.get('location')]).toEqual([status, target])
})

const OWN = "default-src 'none'; script-src https://library.test"

test.each([
  ['/api/widgets/7/vista?_v=2', "img-src 'self'", `img-src 'self', ${WIDGET_PAGE_POLICY}`, '();redirects=allow'],
  ['/api/widgets/100%/%76ista/', OWN, `${OWN}, ${WIDGET_PAGE_SANDBOX}`, '("https://library.test");redirects=allow'],
  ['/api/widgets/7/data', "img-src 'self'", "img-src 'self'", null],
  ['/api/files/factura.html', 'sandbox', STORED_FILE_POLICY, null],
])('a response to %s with the policy %s gets the headers %s and %s', async (path, policy, given, reachable) => {
  const { request } = serve(() => new Response('', { headers: { 'content-security-policy': policy } }))
  const { headers } = await request(path)
  expect([headers.get('content-security-policy'), headers.get('connection-allowlist')]).toEqual([given, reachable])
})

test('a network failure looks like an error response of the server', async () => {
  const { request, fetchRemote } = serve()
  fetchRemote.mockRejectedValue(new Error('net::ERR_INTERNET_DISCONNECTED'))
  const response = await request('/api/info')
  expect([response.status, await response.json()]).toEqual([
    503,
    { error: expect.stringContaining('Revisá tu conexión'), unreachable: true },
  ])
})
