import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('a running answer continues after a reload; after stopping it, queued messages wait for the user', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const chat = createChatDriver(portal.page)
  await chat.send('demo: espera')
  await chat.waitForText('Empiezo por el stock.')
  await portal.page.reload()
  await chat.send('Gracias', 'Poner en cola')
  await chat.field.press('Escape')
  await portal.page.getByText('En pausa porque detuviste la respuesta').waitFor()
  await chat.waitForText('Detuviste la respuesta')
  expect(await chat.transcript.getByText('Gracias', { exact: true }).count()).toBe(0)
  await chat.button('Seguir con la cola').click()
  await chat.waitForText(/^Gracias$/)
})

test('an answer that was written while the user was on another screen is there when they return', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  const chat = createChatDriver(page)
  await chat.send('Gracias')
  await chat.waitForText('De nada.')
  const id = page.url().split('/').at(-1)
  await page.goBack()
  await page.getByText('¿En qué trabajamos hoy?').waitFor()
  await page.request.post(`/api/conversations/${id}/chat`, { data: { text: 'demo: eventos' } })
  await page.evaluate((detail) => dispatchEvent(new CustomEvent('brivok:chat-notice', { detail })), id)
  await page.goForward()
  await chat.waitForText('Listo: revisé el stock')
})

test('a conversation that fails to load offers a retry; only a missing one is reported as not found', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page, faults } = portal
  const chat = createChatDriver(page)
  faults.add({ path: '/conversations/proveedores$', status: 500, error: 'La base no responde.' })
  await page.goto('/c/proveedores')
  await chat.button('Volver a intentar').click()
  await chat.waitForText('Dónde quedamos')

  await chat.send('demo: tarea')
  await chat.waitForText('Empecé el recuento.')
  expect(await page.getByText('Dónde quedamos').count()).toBe(0)
  await page.getByRole('status').filter({ hasText: 'Terminó “Recuento de stock”' }).getByText('Ver').click()
  await chat.waitForText('Terminó el recuento')

  await page.goto('/c/borrada')
  await page.getByText('No encontramos esta conversación.').waitFor()
  await chat.button('Atrás').click()
  await page.getByText('¿En qué trabajamos hoy?').waitFor()
})

test('an edit is kept when the server sends changes, and its answer refetches what the assistant may have changed', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/proveedores' })
  const { page } = portal
  const chat = createChatDriver(page)
  await chat.button('Editar mensaje').click()
  await page.getByRole('textbox', { name: 'Editar mensaje' }).fill('Gracias')
  await page.route(
    '**/api/conversations/proveedores',
    async (route) => {
      const history = await (await route.fetch()).json()
      history.messages.push({ role: 'assistant', content: 'Terminó el recuento.' })
      await route.fulfill({ json: history })
    },
    { times: 1 },
  )
  await page.evaluate(() => dispatchEvent(new CustomEvent('brivok:chat-notice', { detail: 'proveedores' })))
  await chat.waitForText('Terminó el recuento.')

  await Promise.all([page.waitForRequest('**/api/platforms?connected=1'), page.keyboard.press('Enter')])
  await chat.waitForText('De nada.')
})
