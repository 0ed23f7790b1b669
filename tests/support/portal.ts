import type { BrowserContextOptions } from 'playwright'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { type ServerOptions, startDemo } from '#demo/server.ts'
import { TEST_TIME_ZONE } from '#scripts/chromium.ts'
import { openBrowserContext } from './browser.ts'
import { watchContentPolicy } from './policyViolations.ts'

export type PortalOptions = ServerOptions & {
  /** The user to sign in. By default, nobody is signed in. */
  as?: 'admin' | 'ventas' | 'impuestos' | 'contador'
  /** The path to open. With null, the page stays empty, so that a test can prepare it first. */
  path?: string | null
  /** Sets the system's preference and the theme of the signed-in user. */
  dark?: boolean
  width?: number
  height?: number
  browser?: BrowserContextOptions
}

/** Opens a page with its own demonstration server in Chromium: `await using portal = await openPortal(…)`. */
export async function openPortal(options: PortalOptions = {}) {
  const { as, path = '/', dark, width = 1440, height = 900, browser: browserOptions, ...serverOptions } = options
  const server = await startDemo({ pace: 0, ...serverOptions })
  const { context, closeContext } = await openBrowserContext({
    baseURL: server.origin,
    locale: 'es-AR',
    timezoneId: TEST_TIME_ZONE,
    colorScheme: dark ? 'dark' : 'light',
    viewport: { width, height },
    ...browserOptions,
  })
  if (serverOptions.today) await context.clock.setSystemTime(server.demo.now())
  if (as) {
    const username = `${as}@demo.test`
    await context.request.post('/api/auth/login', { data: { username, password: DEMO_PASSWORD } })
    if (dark) await context.request.put('/api/auth/appearance', { data: { theme: 'dark' } })
    await context.addInitScript(`try { localStorage.setItem('brivok.bienvenida.v2.${username}', '1') } catch {}`)
  }
  const { policyViolations, failOnViolations } = watchContentPolicy(context)
  const page = await context.newPage()
  const pageErrors: Error[] = []
  page.on('pageerror', (error) => pageErrors.push(error))
  if (path !== null) await page.goto(path)
  return {
    ...server,
    context,
    page,
    pageErrors,
    policyViolations,
    async [Symbol.asyncDispose]() {
      await closeContext()
      await server.close()
      failOnViolations()
    },
  }
}

export type Portal = Awaited<ReturnType<typeof openPortal>>
