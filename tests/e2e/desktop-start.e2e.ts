import { expect, test, vi } from 'vitest'
import { startDesktop } from '#tests/desktop-runtime/start-desktop.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import { openPortal } from '#tests/support/portal.ts'

const GOOGLE = 'https://accounts.google.com'
/** Returns a page that shows the cookie of a previous visit. */
const greet = ({ headers }: Request) =>
  new Response(`<h1>${headers.get('cookie')}</h1>`, {
    headers: { 'content-type': 'text/html', 'set-cookie': 'user=ana; Max-Age=9999' },
  })

test("a user signs in through the browser, and the session and the window's position are kept for the next start", async () => {
  await using browser = await openPortal({ as: 'admin', path: null })
  const env = { BRIVOK_SERVER_URL: browser.origin }
  await using desktop = await startDesktop({ env, sites: { [GOOGLE]: greet } })
  const { page, window, url } = await desktop.window()
  async function visitGoogle() {
    await page.evaluate((address) => void open(address), GOOGLE)
    const visit = await desktop.window(1)
    const greeting = await visit.page.getByRole('heading').innerText()
    visit.window.close()
    // A page opens no window while the user is in another one.
    await expect.poll(() => visit.window.isDestroyed()).toBe(true)
    return greeting
  }
  expect([await visitGoogle(), await visitGoogle()]).toEqual(['null', 'user=ana'])

  await page.getByRole('button', { name: 'Iniciar sesión' }).click()
  const code = await page.getByText(/^[0-9A-F]{3}.?[0-9A-F]{3}$/).innerText()

  await expect.poll(() => desktop.system.openedAddresses).toHaveLength(1)
  window.minimize()
  await browser.page.goto(desktop.system.openedAddresses[0] ?? '')
  await browser.page.getByText(code).waitFor()
  const files = await browser.page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  expect(files.filter((name) => name.includes('/frame-'))).toEqual([])
  await browser.page.getByRole('button', { name: 'Continuar en BRIVOK' }).click()
  await expect.poll(() => [url(), window.isFocused()]).toEqual(['brivok://app/', true])

  const whoAmI = async () => (await (await fetch('/api/auth/me')).json()).username
  expect(await page.evaluate(whoAmI)).toBe('admin@demo.test')
  // Ask the browser itself, because scripts cannot read every cookie.
  expect(await page.context().cookies()).toEqual([])
  // Until the welcome dialog opens, the message field has the focus, and the program then opens no window.
  await page.getByRole('dialog').waitFor()
  expect(await visitGoogle()).toBe('null')

  const place = { x: 40, y: 30, width: 1000, height: 700 }
  window.setBounds(place)
  window.maximize()
  window.close()
  expect(await desktop.ended).toBe(0)

  await using again = await startDesktop({ env, home: desktop.home })
  const reopened = await again.window()
  expect([reopened.window.getNormalBounds(), reopened.window.isMaximized()]).toEqual([place, true])
  await expect.poll(reopened.url).toBe('brivok://app/')
  expect(await reopened.page.evaluate(whoAmI)).toBe('admin@demo.test')
  expect([...desktop.pageErrors, ...again.pageErrors]).toEqual([])
})

test('a user who signs out without a network and closes the program is signed out at the next start', async () => {
  await using program = await openDesktop({ as: 'admin' })
  const { page, window, desktop, server } = program
  const { session } = program.contents
  const sendRequest = session.fetch
  const signOut = Promise.withResolvers<void>()
  vi.spyOn(session, 'fetch').mockImplementation(async (url, init) => {
    if (!String(url).endsWith('/logout')) return sendRequest(url, init)
    signOut.resolve()
    throw new Error('net::ERR_INTERNET_DISCONNECTED')
  })
  await page.getByRole('button', { name: /^Usuario: / }).click()
  await page.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
  await signOut.promise
  window.close()
  expect(await desktop.ended).toBe(0)

  await using again = await startDesktop({ env: { BRIVOK_SERVER_URL: server.origin }, home: desktop.home })
  await (await again.window()).page.getByRole('button', { name: 'Iniciar sesión' }).waitFor()
})

test('after the main window was closed, a user can sign in from another one', async () => {
  await using browser = await openPortal({ as: 'admin', path: null })
  await using desktop = await startDesktop({ env: { BRIVOK_SERVER_URL: browser.origin } })
  const main = await desktop.window()
  await main.page.evaluate(() => void open('/login'))
  const { page, url } = await desktop.window(1)
  main.window.close()
  await expect.poll(() => main.window.isDestroyed()).toBe(true)

  await page.getByRole('button', { name: 'Iniciar sesión' }).click()
  await expect.poll(() => desktop.system.openedAddresses).toHaveLength(1)
  await browser.page.goto(desktop.system.openedAddresses[0] ?? '')
  await browser.page.getByRole('button', { name: 'Continuar en BRIVOK' }).click()
  await expect.poll(url).toBe('brivok://app/')
  expect(desktop.pageErrors).toEqual([])
})

test('a wrong setting stops the program with an error that names it', async () => {
  await using desktop = await startDesktop({ env: { BRIVOK_SERVER_URL: 'http://brivok.test' } })
  expect((await desktop.dialogs.messageBox()).message).toContain('SERVER_URL')
  expect(await desktop.ended).toBe(1)
})
