/*
 * Calls the methods of the portal's API clients against the demo server, running in memory, and
 * lists those whose check refuses the response. `fetch` is replaced, so the requests go straight
 * to the app with the headers of the signed-in user.
 */
import { expect, test, vi } from 'vitest'
import { apiClient } from '#core/api/apiClient.ts'
import { UnexpectedResponse } from '#core/api/errors.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ledgerApi } from '#core/api/ledgerApi.ts'
import { createDemoApp } from '#demo/app.ts'
import { signIn } from './support/demoClient.ts'

type Call = (...values: unknown[]) => unknown

// If a check requires more than the server promises, a screen reports a failure although the response is correct.
test.each([
  ['a sample company', 'admin'],
  ['a company without records', 'contador'],
])('the portal accepts every response for %s', async (_, name) => {
  const { app } = await createDemoApp()
  const { headers } = await signIn(app, name)
  // Requests other than GET get a 400 without reaching the app, so no call changes the data.
  vi.stubGlobal('fetch', async (address: string, { method = 'GET' }: RequestInit = {}) =>
    method === 'GET' ? app.request(address, { headers }) : new Response('', { status: 400 }),
  )
  const rejected: string[] = []
  for (const [method, call] of Object.entries<unknown>({ ...apiClient, ...ledgerApi, ...invoicingApi }))
    await (async () => (call as Call)('x'))().catch((error) => {
      if (error instanceof UnexpectedResponse) rejected.push(method)
    })
  expect(rejected).toEqual([])
})
