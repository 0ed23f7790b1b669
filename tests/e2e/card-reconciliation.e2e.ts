import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a bookkeeper reviews proposed matches by keyboard, then asks about a late settlement', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/conciliacion', today: '2026-06-18' })
  const { page } = portal
  const inBank = page.getByRole('button', { name: /Ya en el banco/ })
  const credited = await inBank.innerText()
  await inBank.click()
  const toReview = page.getByRole('button', { name: /^Para revisar/ })
  await toReview.press('Enter')
  const proposals = Number(/\d+/.exec(await toReview.innerText()))
  expect(proposals).toBeGreaterThan(100)

  await page.getByRole('searchbox', { name: /Buscar por monto/ }).press('Tab')
  for (let left = proposals - 1; left >= proposals - 25; left -= 1) {
    const card = page.locator('[data-match-id]:focus[aria-busy=false]')
    const isPayout = (await card.innerText()).includes('Acreditación')
    await page.keyboard.press(isPayout && left > proposals - 10 ? 'r' : 'c')
    await page.locator('[data-reconcile-announcer]', { hasText: ` ${left} para revisar.` }).waitFor()
  }
  expect(await inBank.innerText()).not.toBe(credited)

  await page.reload()
  await page.getByRole('tab', { name: /^Coincidencias/ }).waitFor()
  await page.locator('tbody tr').first().press('Enter')
  await page.getByRole('button', { name: 'Consultar al asistente' }).click()
  await page.waitForURL(/\/c\//)
  await page
    .getByText(/^Revisá la liquidación \d+ de .* que figura pendiente de acreditar$/)
    .first()
    .waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('the open match and a rejected decision stay visible above an answer of the docked assistant', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/conciliacion', today: '2026-06-18' })
  const { page } = portal
  await page.getByRole('tab', { name: /^Coincidencias/ }).click()
  const dock = page.locator('aside:has(textarea) > div')
  await dock.locator('textarea').fill('¿Qué estoy viendo?')
  await page.keyboard.press('Enter')
  await expect.poll(async () => (await dock.boundingBox())?.height).toBeGreaterThan(200)
  await page.getByRole('button', { name: 'Detener' }).waitFor({ state: 'detached' })

  await page.request.post('/__demo/faults', { data: { method: 'PATCH', status: 409, error: 'Ya cambió.' } })
  await page.locator('[data-match-id]').first().focus()
  for (const key of ['End', 'Home', ...Array(6).fill('ArrowDown'), 'Enter', 'c']) await page.keyboard.press(key)
  const boxes = [page.locator('[data-match-id]:focus'), page.getByRole('alert').filter({ hasText: 'Ya cambió.' }), dock]
  await boxes[1]?.waitFor()
  const [card, refusal, answer] = await Promise.all(
    boxes.map((box) => box.evaluate((element) => element.getBoundingClientRect().toJSON())),
  )
  expect(card.bottom).toBeLessThanOrEqual(refusal.top)
  expect(refusal.bottom).toBeLessThanOrEqual(answer.top)
})
