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
  const response = await app.request('/api/auth/login', {
    method: 'POST',
    headers: { host: 'localhost:4000', 'content-type': 'application/json', ...(origin && { origin }) },
    body: JSON.stringify({ username: 'admin@demo.test', password: DEMO_PASSWORD }),
  })
  expect(response.status).toBe(status)
})
