import { expect, test } from 'vitest'
import { openOwnPage } from '../support/ownPage.ts'

test('code that did not arrive is really fetched again on each retry', async () => {
  await using own = await openOwnPage(new URL('lazy-page', import.meta.url))
  const { page } = own
  const retry = page.getByRole('button', { name: 'Volver a intentar' })
  await page.route('**/Pane-*', (route) => route.abort())
  await page.reload()
  await retry.click()
  await page.getByRole('button', { name: 'Volver a cargar la página' }).waitFor()

  await page.unrouteAll()
  await retry.click()
  expect(await page.getByRole('heading').textContent()).toBe('Llegó')
})
