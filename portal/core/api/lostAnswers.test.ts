import { expect, test, vi } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { createDemoApp } from '#demo/app.ts'
import { apiClient } from './apiClient.ts'

/** Leads the calls to a demonstration server. What this gives makes it fail the next write, before or after the work. */
async function signIn(username: string) {
  const { app } = await createDemoApp({ pace: 0 })
  let cookie = ''
  let failure: 'before' | 'after' | undefined
  vi.stubGlobal('fetch', async (path: string, init: RequestInit = {}) => {
    const headers = new Headers(init.headers)
    headers.set('cookie', cookie)
    const moment = init.method && init.method !== 'GET' ? failure : undefined
    if (moment) failure = undefined
    const response = moment === 'before' ? undefined : await app.request(path, { ...init, headers })
    cookie = response?.headers.get('set-cookie')?.split(';')[0] || cookie
    return response && !moment ? response : new Response(null, { status: 500 })
  })
  await apiClient.login(`${username}@demo.test`, DEMO_PASSWORD)
  return (moment: typeof failure) => {
    failure = moment
  }
}

test.each([
  ['a new title', 'admin', () => apiClient.renameConversation('diario', 'Otro')],
  ['a shared conversation', 'admin', () => apiClient.shareConversation('diario', true)],
  ['a deleted conversation', 'admin', () => apiClient.deleteConversation('diario')],
  ['a deleted section', 'admin', () => apiClient.deleteSection('ventas')],
  ['a new client company', 'contador', () => apiClient.estudioSumar('Vivero Sur')],
])('%s whose answer is lost counts as done if it was, and only then', async (_, username, write) => {
  const failNext = await signIn(username)
  failNext('before')
  await expect(write()).rejects.toMatchObject({ status: 500, doubt: undefined })
  failNext('after')
  await write()
})
