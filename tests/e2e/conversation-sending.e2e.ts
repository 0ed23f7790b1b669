import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('after a reload during sending, only the messages that did not arrive are restored', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/proveedores' })
  const { page } = portal
  const chat = createChatDriver(page)
  await page.route('**/chat', (route) => route.abort(), { times: 1 })
  await chat.send('Gracias')
  await chat.waitForText(/^Gracias$/)
  await page.reload()
  await chat.waitForText('Tu mensaje no llegó a enviarse.')

  const arrived = Promise.withResolvers()
  await page.route('**/chat', (route) => route.fetch().then(arrived.resolve), { times: 1 })
  await chat.button('Enviar de nuevo').click()
  await arrived.promise
  await page.reload()
  await chat.waitForText('De nada.')
  expect(await chat.transcript.getByText(/^Gracias$|no llegó/).allInnerTexts()).toEqual(['Gracias'])
})

test('a request from another screen keeps its file and section after a failed creation and a rejection', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, faults } = portal
  const chat = createChatDriver(page)
  await chat.field.fill('Mi borrador')
  faults.add({ method: 'POST', path: '/conversations$', status: 500, error: 'No hay lugar.' })
  faults.add({ method: 'POST', path: '/chat$', status: 403, error: 'Llegaste al límite.' })
  await page.evaluate(() => {
    const usr = { prompt: 'Mirá esto', files: [new File(['a\nb'], 'lote.csv')], seccion: 'ventas' }
    history.replaceState({ ...history.state, usr, key: 'handed' }, '')
  })
  await page.reload()
  await page.getByText('Tu mensaje no se envió. No hay lugar.').waitFor()
  expect(await page.evaluate(() => history.state.usr)).toBeNull()

  await chat.button('Enviar').click()
  await chat.waitForText('Llegaste al límite.')
  expect(await chat.field.inputValue()).toBe('')

  const sent = await page.evaluateHandle(() => {
    const sent: unknown[] = []
    const plainFetch = fetch
    window.fetch = (address, init) => {
      if (init?.body instanceof FormData) sent.push(JSON.parse(String(init.body.get('message'))))
      return plainFetch(address, init)
    }
    return sent
  })
  await chat.button('Volver a intentar').click()
  await chat.waitForText('2 líneas')
  expect(await sent.jsonValue()).toMatchObject([{ seccion: 'ventas' }])
})

test('a suggestion remains until its request has arrived, and does not change the draft', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, faults } = portal
  const chat = createChatDriver(page)
  const resolve = page.getByRole('group', { name: 'Reclamar lo vencido' }).getByRole('button', { name: 'Resolverlo' })
  await chat.field.fill('Mi borrador')
  faults.add({ method: 'POST', path: '/conversations$', status: 500, error: 'No hay lugar.' })
  faults.add({ method: 'POST', path: '/chat$', status: 429, error: 'Llegaste al límite.' })
  await resolve.click()
  await page.getByText('No hay lugar.').waitFor()
  await resolve.click()
  await page.getByText('Llegaste al límite.').waitFor()

  await page.goto('/')
  await resolve.click()
  await chat.transcript.getByRole('table').waitFor()
  await page.goBack()
  await page.getByRole('group', { name: /Revisar el IVA/ }).waitFor()
  expect([await resolve.count(), await chat.field.inputValue()]).toEqual([0, 'Mi borrador'])
})
