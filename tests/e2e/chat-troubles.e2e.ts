/*
 * Puts the chat through failures and awkward conditions: code that does not load, a send that is
 * refused, malformed data, two tabs, many answers at once and a narrow window. Faults come from
 * intercepted requests in the browser, or from the demonstration server's own data and controls.
 * What the user typed or was answered must survive, so the tests mostly compare the transcript,
 * the composer's text and the saved drafts before and after a reload or a switch.
 */
import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('the first screen does not load the message list, whose code is loaded again after a failure', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page } = portal
  const chat = createChatDriver(page)
  // The block has to be in place before the first navigation, since a file that the browser has
  // already fetched would not be requested again. The composer must work without this code, so the
  // failure shows only after a message is sent.
  await page.route('**/ConversationView-*.js*', (route) => route.abort())
  await page.goto('/')
  await chat.send('Gracias')
  await chat.button('Volver a intentar').waitFor()
  await page.unrouteAll()
  await chat.button('Volver a intentar').click()
  await chat.waitForText('De nada.')
  expect(portal.pageErrors).toEqual([])
})

test('a message that failed after "Enviar ahora" says so, is kept after a reload, and is sent once', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/proveedores' })
  const { page, faults } = portal
  const chat = createChatDriver(page)
  // Only the message "Hola" gets a 503. Other messages reach the server through `fallback`, so the
  // queued "Gracias" is answered while the earlier one stays unsent.
  await page.route('**/chat', (route) =>
    route.request().postDataJSON().text === 'Hola' ? route.fulfill({ status: 503 }) : route.fallback(),
  )
  await chat.send('Hola')
  await chat.send('Gracias', 'Poner en cola')
  await chat.button('Enviar ahora').click()
  await chat.waitForText('De nada.')
  await chat.waitForText('Tu mensaje no llegó a enviarse.')

  await page.unrouteAll()
  await page.reload()
  // The retry gets an error status too, and yet the message must end up in the transcript once,
  // with an answer.
  faults.add({ path: '/chat$', status: 500, afterWork: true })
  await chat.button('Enviar de nuevo').click()
  // The button must be inside the last turn, directly after the one with "Hola". A match on the
  // button alone would also accept the answer to "Gracias".
  await chat
    .button('Regenerar respuesta')
    .and(page.locator('[data-turns] > :has-text("Hola") + :last-child *'))
    .waitFor()
  await page.reload()
  await chat.waitForText(/^Hola$/)
  // "Hola" comes second because it reached the conversation only on the retry. The pattern also
  // matches the failure notice, so a notice that stayed after the reload would add a third entry
  // and fail the comparison.
  expect(await chat.transcript.getByText(/^Hola$|^Gracias$|no llegó/).allInnerTexts()).toEqual(['Gracias', 'Hola'])
  expect(await chat.field.inputValue()).toBe('')
})

test('invalid rows in the history and the list of conversations do not affect the others', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page } = portal
  const chat = createChatDriver(page)
  // Six entries with wrong types, missing fields or no object at all surround one readable answer.
  // Three of them must show a placeholder, and the answer must still appear.
  const messages = [
    { role: 'user', id: 1, content: { texto: 'x' } },
    null,
    { role: 'user', id: 2, at: 'ayer', content: 'Hola', attachments: [null, { name: {} }] },
    { role: 'tool', ok: true },
    { role: 'assistant', content: 'Sigo acá.', ms: {} },
    { role: 'usage', input: 'mucho', output: {} },
  ]
  await page.route('**/api/conversations/vencidas', (route) => route.fulfill({ json: { messages } }))
  const list = [null, { id: 'vencidas', title: { es: 'x' } }, { id: 'otra', title: 'Otra', created_at: {} }]
  await page.route('**/api/conversations', (route) => route.fulfill({ json: list }))
  await page.goto('/c/vencidas')
  await chat.waitForText('Sigo acá.')
  await page.getByRole('link', { name: 'Otra' }).waitFor()
  expect(await chat.transcript.getByText('No pudimos mostrar esta parte').count()).toBe(3)
  // These texts appear when a wrong value is turned into a number or a string without a check.
  expect(await page.locator('body').innerText()).not.toMatch(/NaN|object Object/)
  expect(portal.pageErrors).toEqual([])
})

test('a switch to another client in one tab also switches the other, and each client keeps its drafts', async () => {
  await using portal = await openPortal({ as: 'contador' })
  const { page, context } = portal
  const chat = createChatDriver(page)
  const other = await context.newPage()
  async function switchClient(client: string) {
    await other.getByRole('button', { name: /^Usuario: / }).click()
    await other.getByRole('menuitem', { name: client }).click()
    // The switch is made in one tab, but both must show the client's button before the test goes
    // on.
    for (const tab of [other, page]) await tab.getByRole('button', { name: /^Empresa seleccionada/ }).waitFor()
  }
  await chat.field.fill('Del estudio')
  await other.goto('/')
  await switchClient('Cruz del Sur Insumos')
  await page.getByRole('link', { name: 'Cobranzas' }).waitFor()
  await expect.poll(() => chat.field.inputValue()).toBe('')
  await chat.send('Gracias')
  await chat.waitForText('De nada.')
  await chat.field.fill('Del cliente')
  // The address is kept because the next switch sends this tab back to the start page, and the
  // second draft belongs to this conversation.
  const conversation = page.url()

  await switchClient('Estudio Ferreyra')
  await page.waitForURL('/')
  await expect.poll(() => chat.field.inputValue()).toBe('Del estudio')
  await switchClient('Cruz del Sur Insumos')
  await page.getByRole('link', { name: 'Cobranzas' }).waitFor()
  await page.goto(conversation)
  await expect.poll(() => chat.field.inputValue()).toBe('Del cliente')
})

test('renaming the workspace does not count as a switch to another client', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/proveedores' })
  const { page, demo } = portal
  const chat = createChatDriver(page)
  await chat.field.fill('Mi borrador')
  // The server's data is changed directly, so the page learns the new name only from its next
  // request.
  for (const organization of demo.organizations) if (organization.sample) organization.name = 'Cruz del Norte'
  // The wait starts together with the reload, since a response that came before the wait began
  // would be missed.
  await Promise.all([page.waitForResponse('**/api/estudio'), page.reload()])
  await chat.waitForText('Dónde quedamos')
  expect(await chat.field.inputValue()).toBe('Mi borrador')
})

test('seven running answers do not block other requests, and each is complete when it is opened', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, origin } = portal
  const chat = createChatDriver(page)
  const answering = page.getByRole('img', { name: /^Respondiendo/ })
  async function startAnother(text: string) {
    await page.getByRole('link', { name: 'Nueva conversación' }).first().click()
    await page.getByText('¿En qué trabajamos hoy?').waitFor()
    await chat.send(text)
  }
  // Browsers commonly allow six HTTP/1.1 connections to one host. If each answer held one, the
  // seventh message and all later requests would have to wait.
  for (let number = 1; number <= 7; number += 1) {
    await startAnother(`demo: espera ${number}`)
    await chat.waitForText('Empiezo por el stock.')
  }
  await page.reload()
  await expect.poll(() => answering.count()).toBe(7)
  await page.getByRole('link', { name: 'demo: espera 5' }).click()
  await chat.waitForText('Empiezo por el stock.')
  await startAnother('Gracias')
  await chat.waitForText('De nada.')

  await fetch(`${origin}/__demo/conversations/release`, { method: 'POST' })
  // `first()` is looked up again on every check, so this waits until no conversation is marked as
  // answering.
  await answering.first().waitFor({ state: 'detached' })
  await page.getByRole('link', { name: 'demo: espera 6' }).click()
  await chat.waitForText('Listo: revisé el stock y las compras.')
})

test('in a narrow window the list makes room for a panel, and the composer fits down to 320 pixels', async () => {
  await using portal = await openPortal({ as: 'admin', width: 1024 })
  const { page } = portal
  const chat = createChatDriver(page)
  const list = page.getByRole('region', { name: 'Conversaciones' })
  await chat.send('demo: espera')
  await chat.transcript.getByRole('button', { expanded: false }).first().click()
  await chat.transcript.getByRole('button', { expanded: true }).waitFor()
  expect(await chat.button('Ir al final').count()).toBe(0)

  const panelToggle = chat.button('Ver el espacio de trabajo')
  await panelToggle.click()
  await list.waitFor({ state: 'hidden' })
  await panelToggle.click()
  await list.waitFor()
  // The list was hidden only to make room for the panel. Storing that as the user's choice would
  // keep it hidden on later visits.
  expect(await page.evaluate(() => localStorage.getItem('brivok.sidebar.chats.collapsed'))).toBeNull()

  await chat.field.fill('Y después')
  await page.setViewportSize({ width: 320, height: 640 })
  // Counts the buttons and the form's last child whose content is wider than their box. One pixel
  // of difference is tolerated, because these widths are rounded.
  const overflowing = () =>
    page.locator('main form').evaluate((form) => {
      const parts = [...form.querySelectorAll(':scope > :last-child, button')]
      return parts.filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth + 1).length
    })
  await expect.poll(overflowing).toBe(0)
})
