import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { startDemo } from '#demo/server.ts'
import { type DesktopOptions, startDesktop } from '#tests/desktop-runtime/start-desktop.ts'
import type { PortalOptions } from './portal.ts'

/** The built desktop program on a demonstration server of its own: `await using program = await openDesktop(…)`. */
export async function openDesktop({ as, ...options }: DesktopOptions & Pick<PortalOptions, 'as'> = {}) {
  const server = await startDemo({ pace: 0 })
  const desktop = await startDesktop({ ...options, env: { BRIVOK_SERVER_URL: server.origin, ...options.env } })
  const main = await desktop.window()
  const signInButton = main.page.getByRole('button', { name: 'Iniciar sesión' })
  await signInButton.waitFor()

  /** Goes round the browser, whose part has a test of its own. */
  async function signIn(user: NonNullable<PortalOptions['as']>) {
    const username = `${user}@demo.test`
    const body = JSON.stringify({ username, password: DEMO_PASSWORD })
    await main.contents.session.fetch(`${server.origin}/api/auth/login`, { method: 'POST', body })
    await main.page.evaluate((key) => localStorage.setItem(key, '1'), `brivok.bienvenida.v2.${username}`)
    await main.contents.loadURL('brivok://app/')
    await main.page.getByRole('main').waitFor()
  }
  if (as) await signIn(as)

  return {
    ...main,
    server,
    desktop,
    signIn,
    signInButton,
    async [Symbol.asyncDispose]() {
      await desktop[Symbol.asyncDispose]()
      await server.close()
    },
  }
}
