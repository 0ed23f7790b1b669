import { expect, test } from 'vitest'
import { DEMO_PASSWORD } from '../accounts.ts'
import { createDemoApp } from '../app.ts'

const { app } = await createDemoApp({ pace: 0 })

test.each([
  ['http://localhost:4000', 200],
  [undefined, 200],
  ['http://localhost:4001', 403],
  ['null', 403],
])('a write from a page of %s gets %i', async (origin, status) => {
  const request = {
    method: 'POST',
    headers: { host: 'localhost:4000', 'content-type': 'application/json', ...(origin && { origin }) },
    body: JSON.stringify({ username: 'admin@demo.test', password: DEMO_PASSWORD }),
  }
  for (const path of ['/api/auth/login', '/__demo/connected-apps'])
    expect((await app.request(path, request)).status, path).toBe(status)
})

test('a hostile site that makes its host name point to this server cannot use the enabled computer', async () => {
  expect((await app.request('http://hostile.example:4000/__demo/computer')).status).toBe(403)
})
