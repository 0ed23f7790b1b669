import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { chatOn } from '#tests/support/chat.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import { openPortal } from '#tests/support/portal.ts'

const release = (origin: string) => fetch(`${origin}/__demo/conversations/release`, { method: 'POST' })

/** The server holds its answer half-way, so the first words can only have come as a stream. */
async function converseAndComeBack(page: Page, origin: string, reload: () => Promise<unknown>) {
  const chat = chatOn(page)
  await page.getByRole('heading', { name: /Mariana.*¿En qué trabajamos hoy\?/ }).waitFor()
  await chat.send('demo: espera')
  await chat.shows('Empiezo por el stock.')
  await chat.send('¿Quiénes nos deben facturas vencidas?', 'Poner en cola')
  await chat.field.fill('Para mañana')
  await release(origin)
  await chat.shows('¿Preparo los recordatorios?')
  const debtors = await chat.transcript.getByRole('table').innerText()

  await reload()
  await chat.shows('Listo: revisé el stock y las compras.')
  expect(await chat.transcript.getByRole('table').innerText()).toBe(debtors)
  expect(await chat.field.inputValue()).toBe('Para mañana')
  await page.getByRole('heading', { name: 'demo: espera' }).waitFor()

  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'cobros.csv', mimeType: 'text/csv', buffer: Buffer.from('a\nb\nc') })
  await chat.send('')
  await chat.shows('3 líneas')
}

test('in the browser: sign in, write, read the answer as it comes, and find it all after a reload', async () => {
  await using portal = await openPortal({ path: '/login' })
  const { page } = portal
  await page.evaluate(() => localStorage.setItem('brivok.bienvenida.v2.admin@demo.test', '1'))
  await page.getByLabel('Usuario').fill('admin@demo.test')
  await page.getByLabel('Contraseña', { exact: true }).fill(DEMO_PASSWORD)
  await page.keyboard.press('Enter')
  await converseAndComeBack(page, portal.origin, () => page.reload())
  expect(portal.pageErrors).toEqual([])
})

test('in the desktop program: the same road', async () => {
  await using program = await openDesktop({ as: 'admin' })
  await converseAndComeBack(program.page, program.server.origin, () => program.contents.loadURL(program.url()))
})

test('a running answer is joined after a reload; stopping it holds the queue until the user goes on', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const chat = chatOn(portal.page)
  await chat.send('demo: espera')
  await chat.shows('Empiezo por el stock.')
  await portal.page.reload()
  await chat.send('Gracias', 'Poner en cola')
  await chat.field.press('Escape')
  await portal.page.getByText('En pausa porque detuviste la respuesta').waitFor()
  await chat.shows('Detuviste la respuesta')
  expect(await chat.transcript.getByText('Gracias', { exact: true }).count()).toBe(0)
  await chat.button('Seguir con la cola').click()
  await chat.shows(/^Gracias$/)
})

test('a reload during a send brings back what did not arrive, and only that', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/proveedores' })
  const { page } = portal
  const chat = chatOn(page)
  await page.route('**/chat', (route) => route.abort(), { times: 1 })
  await chat.send('Gracias')
  await chat.shows(/^Gracias$/)
  await page.reload()
  await page.getByText('Tu mensaje no se envió.').waitFor()
  expect(await chat.field.inputValue()).toBe('Gracias')

  const arrived = Promise.withResolvers()
  await page.route('**/chat', (route) => route.fetch().then(arrived.resolve), { times: 1 })
  await chat.button('Enviar').click()
  await arrived.promise
  await page.reload()
  await chat.shows('De nada.')
  expect(await chat.field.inputValue()).toBe('')
})

test('an answer that the server writes while the user is elsewhere is there on the way back', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  const chat = chatOn(page)
  await chat.send('Gracias')
  await chat.shows('De nada.')
  const id = page.url().split('/').at(-1)
  await page.goBack()
  await page.getByText('¿En qué trabajamos hoy?').waitFor()
  await page.request.post(`/api/conversations/${id}/chat`, { data: { text: 'demo: eventos' } })
  await page.evaluate((detail) => dispatchEvent(new CustomEvent('brivok:chat-notice', { detail })), id)
  await page.goForward()
  await chat.shows('Listo: revisé el stock')
})

test('a request from another screen survives a failed creation and a refusal, with its file and its section', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, faults } = portal
  const chat = chatOn(page)
  await chat.field.fill('Mi borrador')
  faults.add({ method: 'POST', path: '/conversations$', status: 500, error: 'No hay lugar.' })
  faults.add({ method: 'POST', path: '/chat$', status: 429, error: 'Llegaste al límite.' })
  await page.evaluate(() => {
    const usr = { prompt: 'Mirá esto', files: [new File(['a\nb'], 'lote.csv')], seccion: 'ventas' }
    history.replaceState({ ...history.state, usr, key: 'handed' }, '')
  })
  await page.reload()
  await page.getByText('Tu mensaje no se envió. No hay lugar.').waitFor()
  expect(await page.evaluate(() => history.state.usr)).toBeNull()

  await chat.button('Enviar').click()
  await page.getByText('Tu mensaje no se envió. Llegaste al límite.').waitFor()
  expect([await chat.field.inputValue(), await chat.transcript.innerText()]).toEqual(['Mirá esto\n\nMi borrador', ''])

  const sent = await page.evaluateHandle(() => {
    const sent: unknown[] = []
    const plainFetch = fetch
    window.fetch = (address, init) => {
      if (init?.body instanceof FormData) sent.push(JSON.parse(String(init.body.get('message'))))
      return plainFetch(address, init)
    }
    return sent
  })
  await chat.button('Enviar').click()
  await chat.shows('2 líneas')
  expect(await sent.jsonValue()).toMatchObject([{ seccion: 'ventas' }])
})

test('a proposal stays on offer until its request has arrived, and leaves the draft alone', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, faults } = portal
  const chat = chatOn(page)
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

test('a conversation that cannot be read offers another try; only a missing one is called gone', async () => {
  await using portal = await openPortal({ as: 'admin', path: null })
  const { page, faults } = portal
  const chat = chatOn(page)
  faults.add({ path: '/conversations/proveedores$', status: 500, error: 'La base no responde.' })
  await page.goto('/c/proveedores')
  await chat.button('Volver a intentar').click()
  await chat.shows('Dónde quedamos')

  await chat.send('demo: tarea')
  await chat.shows('Dejé el recuento corriendo.')
  expect(await page.getByText('Dónde quedamos').count()).toBe(0)
  await page.getByRole('status').filter({ hasText: 'Terminó “Recuento de stock”' }).getByText('Ver').click()
  await chat.shows('Terminó el recuento')

  await page.goto('/c/borrada')
  await page.getByText('Esta conversación ya no existe.').waitFor()
  await chat.button('Atrás').click()
  await page.getByText('¿En qué trabajamos hoy?').waitFor()
})

test('a long conversation stays where the reader is: while older pages arrive, and while an answer grows', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario' })
  const { page } = portal
  const chat = chatOn(page)
  const turns = page.locator('[id^=turn-]')
  const toEnd = () => chat.transcript.evaluate((box) => Math.round(box.scrollHeight - box.scrollTop - box.clientHeight))
  await chat.transcript.getByRole('table').last().waitFor()
  await chat.send('demo: espera')
  await chat.shows('Empiezo por el stock.')
  await expect.poll(toEnd).toBeLessThan(2)

  const oldest = page.locator(`#${await turns.first().getAttribute('id')}`)
  const loaded = await turns.count()
  const top = await chat.transcript.evaluate((box) => {
    box.scrollTop = 10
    return box.querySelector('[id^=turn-]')?.getBoundingClientRect().y ?? 0
  })
  await expect.poll(() => turns.count()).toBeGreaterThan(loaded)
  await chat.button('Ir al final').getByText('Respondiendo').waitFor()
  await release(portal.origin)
  await chat.shows('Listo: revisé el stock')
  expect(Math.abs(((await oldest.boundingBox())?.y ?? 0) - top)).toBeLessThan(2)

  await chat.button('Ir al final').click()
  await expect.poll(toEnd).toBeLessThan(2)

  const question = /¿.*\?/.exec(await oldest.innerText())?.[0] ?? ''
  await chat.field.press('Control+f')
  await page.getByLabel('Buscar en esta conversación').fill(question)
  await page.getByRole('button', { name: 'Tú · Turno' }).click()
  await expect.poll(async () => Math.abs(((await oldest.boundingBox())?.y ?? 0) - 400)).toBeLessThan(150)
})

test('what is being read stands still while turns above it grow', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario' })
  const { transcript } = chatOn(portal.page)
  await transcript.getByRole('table').last().waitFor()
  const moved = await transcript.evaluate(async (box) => {
    const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    const answers = [...box.querySelectorAll('article')]
    const read = answers.at(-4)
    await document.fonts.ready
    read?.scrollIntoView()
    await painted()
    const before = read?.getBoundingClientRect().y ?? 0
    // As a diagram does when it is drawn; the reader scrolls on in the same frame.
    answers[0]?.style.setProperty('padding-top', '500px')
    box.scrollTop -= 30
    await painted()
    return (read?.getBoundingClientRect().y ?? 0) - before
  })
  expect(Math.round(moved)).toBe(30)
})

test('an edit outlasts news from the server, and its answer refreshes what the agent may have changed', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/proveedores' })
  const { page } = portal
  const chat = chatOn(page)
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
  await chat.shows('Terminó el recuento.')

  await Promise.all([page.waitForRequest('**/api/platforms?connected=1'), page.keyboard.press('Enter')])
  await chat.shows('De nada.')
})
