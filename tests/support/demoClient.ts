import { DEMO_PASSWORD } from '#demo/accounts.ts'
import type { createDemoApp } from '#demo/app.ts'

type DemoApp = Awaited<ReturnType<typeof createDemoApp>>['app']

/**
 * Signs in a sample user, and returns functions that call the demonstration server without a network. Their `path`
 * starts after `/api` and `basePath`.
 */
export async function signIn(app: DemoApp, name: string, basePath = '') {
  const credentials = JSON.stringify({ username: `${name}@demo.test`, password: DEMO_PASSWORD })
  const login = await app.request('/api/auth/login', { method: 'POST', body: credentials })
  const headers = { cookie: login.headers.get('set-cookie')?.split(';')[0] ?? '' }
  const call = async (method: string, path: string, body?: object) =>
    app.request(`/api${basePath}${path}`, { method, headers, body: body && JSON.stringify(body) })
  const read = async <Reply>(...request: Parameters<typeof call>) => (await (await call(...request)).json()) as Reply
  return { call, read, headers }
}
