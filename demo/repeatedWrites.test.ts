import { setImmediate as nextTurn } from 'node:timers/promises'
import { Hono } from 'hono'
import { expect, test, vi } from 'vitest'
import { deduplicateWrites } from './repeatedWrites.ts'

test('a write is carried out once per session and key, also if it is repeated while the first is being processed', async () => {
  const app = new Hono()
  let count = 0
  app.use(deduplicateWrites())
  app.post('/pay', async (c) => {
    count += 1
    const text = String(count)
    await nextTurn()
    return c.text(text)
  })
  async function pay(cookie = '', key = '') {
    const headers = { cookie, ...(key && { 'idempotency-key': key }) }
    return (await app.request('/pay', { method: 'POST', headers })).text()
  }

  expect(await Promise.all([pay('anna', 'a'), pay('anna', 'a')])).toEqual(['1', '1'])
  expect(await pay('anna', 'a')).toBe('1')
  const others = [pay('anna', 'b'), pay('luis', 'a'), pay('', 'a'), pay('anna'), pay('anna')]
  expect((await Promise.all(others)).sort()).toEqual(['2', '3', '4', '5', '6'])
})

test('an upload that broke off does not prevent its repetition', async () => {
  const app = new Hono()
  app.use(deduplicateWrites())
  app.post('/upload', async (c) => c.text(await c.req.text()))
  const options = { method: 'POST', headers: { 'idempotency-key': 'a' }, duplex: 'half' }
  const upload = (body: BodyInit) => app.request('/upload', { ...options, body })
  // The rest of this body never arrives.
  void upload(new ReadableStream())
  expect(await (await upload('complete')).text()).toBe('complete')
})

test('the server notices that the user has left a streamed answer, and rejects a repetition of the message', async () => {
  const app = new Hono()
  app.use(deduplicateWrites())
  const cancel = vi.fn()
  const stream = { headers: { 'content-type': 'text/event-stream' } }
  app.post('/chat', () => new Response(new ReadableStream({ cancel }), stream))
  const send = () => app.request('/chat', { method: 'POST', headers: { 'idempotency-key': 'a' } })
  void (await send()).body?.cancel()
  expect(cancel).toHaveBeenCalled()
  expect((await send()).status).toBe(409)
})
