import { expect, test } from 'vitest'
import { SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { openPortal } from '#tests/support/portal.ts'

const TRANSLATED = ['/', '/c/:id', '/s/:id', '/conciliacion', '/servicios']

test('without a session, an unknown address opens the sign-in page', async () => {
  await using portal = await openPortal({ path: '/no-existe' })
  await portal.page.waitForURL('/login')
})

test('every signed-in route opens by its address, and an unknown one opens the start page', async () => {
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

test('after each change of page the focus is on a labeled element, and pages that exist only in Spanish are marked so', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page, context } = portal
  await context.addInitScript(() => localStorage.setItem('brivok.idioma', 'en'))
  await page.goto('/stock')
  await page.getByRole('main').waitFor()
  for (const route of SIGNED_IN_PATHS) {
    const path = route.replace('/c/:id', '/c/proveedores').replace(':id', 'ventas')
    const left = await page.title()
    // Navigate like a link inside the page, which is removed together with the page.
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
