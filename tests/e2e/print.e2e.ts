import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a printed screen leaves the frame behind, runs past the window and is light on paper', async () => {
  await using portal = await openPortal({ as: 'admin', dark: true, height: 300 })
  const { page } = portal
  const theme = () => page.locator('html').getAttribute('data-brivok-theme')
  await page.getByRole('main').locator('textarea').waitFor()
  await expect.poll(theme).toBe('dark')

  await page.emulateMedia({ media: 'print' })
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')))
  expect(await page.locator('aside:visible, main > header:visible').count()).toBe(0)
  expect(await page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(300)
  expect(await theme()).toBe('brivok')

  await page.evaluate(() => dispatchEvent(new Event('afterprint')))
  expect(await theme()).toBe('dark')
})
