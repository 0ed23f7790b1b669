import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { NewChat } from './NewChat.tsx'

test('in a company without conversations, what waits to be resolved stands above the first steps', async () => {
  const answered = Promise.withResolvers<object[]>()
  fakeServer({
    'GET /api/conversations': [],
    'GET /api/proposals': () => answered.promise,
  })
  await renderScreen(<NewChat />)
  const titles = () =>
    page
      .getByRole('heading', { level: 3 })
      .elements()
      .map(({ textContent }) => textContent)
  await expect.element(page.getByRole('combobox', { name: 'Mensaje' })).toBeVisible()
  expect(titles()).toEqual([])
  answered.resolve([{ clave: 'a', titulo: 'Reclamar lo vencido', por_que: '', categoria: 'caja', pedido: 'a' }])
  await expect.poll(titles).toEqual(['Propuestas para tu empresa', 'Para empezar'])
})
