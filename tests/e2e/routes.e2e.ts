import { expect, test } from 'vitest'
import { SIGNED_IN_PATHS } from '#core/routePaths.ts'
import { openPortal } from '#tests/support/portal.ts'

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
