import { expect, test } from 'vitest'
import { SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { openPortal } from '#tests/support/portal.ts'

const TRANSLATED = ['/', '/c/:id', '/s/:id', '/conciliacion', '/servicios']

test('an unknown address ends on the sign-in page without a session', async () => {
  await using portal = await openPortal({ path: '/no-existe' })
  await portal.page.waitForURL('/login')
})

test('every signed-in route opens by its address, and an unknown one leads to the start', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/no-existe' })
  const { page } = portal
  await page.waitForURL('/')
  for (const route of SIGNED_IN_PATHS) {
    const path = route.replace(':id', '7')
    await page.goto(path)
    await page.getByRole('main').waitFor()
    expect(new URL(page.url()).pathname).toBe(path)
    expect(await page.getByText('No pudimos mostrar esta pantalla').count()).toBe(0)
  }
  expect(portal.pageErrors).toEqual([])
})

test('by keyboard each change of page leads to a named place, and a page that speaks Spanish only says so', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page, context } = portal
  await context.addInitScript(() => localStorage.setItem('brivok.idioma', 'en'))
  await page.goto('/stock')
  await page.getByRole('main').waitFor()
  for (const route of SIGNED_IN_PATHS) {
    const path = route.replace('/c/:id', '/c/proveedores').replace(':id', 'ventas')
    const left = await page.title()
    // As a link on the page would lead there, which goes with its page.
    await page.evaluate((address) => {
      document.querySelector<HTMLElement>('main button')?.focus()
      history.pushState({ idx: history.state.idx + 1 }, '', address)
      dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
    }, path)
    await expect.poll(() => page.title()).not.toBe(left)
    await expect.poll(() => page.locator(':focus').ariaSnapshot()).toMatch(/^- (?!button)\w+ ".+"/)
    await expect.poll(() => page.getByRole('main').getAttribute('lang')).toBe(TRANSLATED.includes(route) ? null : 'es')
  }
})
