import { expect } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { startDemo } from '#demo/server.ts'
import { type DesktopOptions, startDesktop } from '#tests/desktop-runtime/start-desktop.ts'
import { watchContentPolicy } from './policyViolations.ts'
import type { PortalOptions } from './portal.ts'

type User = NonNullable<PortalOptions['as']>

/** Starts the built desktop program with its own demonstration server: `await using program = await openDesktop(…)`. */
export async function openDesktop({ as, ...options }: DesktopOptions & Pick<PortalOptions, 'as'> = {}) {
  const server = await startDemo({ pace: 0 })
  const desktop = await startDesktop({ ...options, env: { BRIVOK_SERVER_URL: server.origin, ...options.env } })
  const main = await desktop.window()
  const { policyViolations, failOnViolations } = watchContentPolicy(main.page.context())
  await main.page.getByRole('button', { name: 'Iniciar sesión' }).waitFor()

  /** Signs a user in without the system browser. A separate test covers the sign-in there. */
  async function addSession(user: User) {
    const body = JSON.stringify({ username: `${user}@demo.test`, password: DEMO_PASSWORD })
    await main.contents.session.fetch(`${server.origin}/api/auth/login`, { method: 'POST', body })
  }

  async function signIn(user: User) {
    await addSession(user)
    await main.page.evaluate((key) => localStorage.setItem(key, '1'), `brivok.bienvenida.v2.${user}@demo.test`)
    await main.contents.loadURL('brivok://app/')
    await main.page.getByRole('main').waitFor()
  }
  if (as) await signIn(as)

  /** Moves the focus back to the window while a dialog is open. On Windows, the window then hides the dialog. */
  async function goBackToWindow() {
    await expect.poll(() => main.window.isFocused()).toBe(false)
    main.window.focus()
  }

  return {
    ...main,
    server,
    desktop,
    goBackToWindow,
    addSession,
    signIn,
    policyViolations,
    async [Symbol.asyncDispose]() {
      await desktop[Symbol.asyncDispose]()
      await server.close()
      failOnViolations()
    },
  }
}

export type Program = Awaited<ReturnType<typeof openDesktop>>
