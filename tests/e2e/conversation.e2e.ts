import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { continuePausedAnswer, createChatDriver } from '#tests/support/chat.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import { openPortal } from '#tests/support/portal.ts'

/** Sends a message whose answer stops in the middle, so its first words are visible only if the answer is streamed. */
async function converseAndReload(page: Page, origin: string, reload: () => Promise<unknown>) {
  const chat = createChatDriver(page)
  await page.getByRole('heading', { name: /Mariana.*¿En qué trabajamos hoy\?/ }).waitFor()
  await chat.send('demo: espera')
  await chat.waitForText('Empiezo por el stock.')
  await chat.send('¿Quiénes nos deben facturas vencidas?', 'Poner en cola')
  await chat.field.fill('Para mañana')
  await continuePausedAnswer(origin)
  await chat.waitForText('¿Preparo los recordatorios?')
  const debtors = await chat.transcript.getByRole('table').innerText()

  await reload()
  await chat.waitForText('Listo: revisé el stock y las compras.')
  expect(await chat.transcript.getByRole('table').innerText()).toBe(debtors)
  expect(await chat.field.inputValue()).toBe('Para mañana')
  await page.getByRole('heading', { name: 'demo: espera' }).waitFor()

  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'cobros.csv', mimeType: 'text/csv', buffer: Buffer.from('a\nb\nc') })
  await chat.send('')
  await chat.waitForText('3 líneas')
}

test('in the browser: sign in, write, read the streamed answer, and find everything after a reload', async () => {
  await using portal = await openPortal({ path: '/login' })
  const { page } = portal
  await page.evaluate(() => localStorage.setItem('brivok.bienvenida.v2.admin@demo.test', '1'))
  await page.getByLabel('Usuario').fill('admin@demo.test')
  await page.getByLabel('Contraseña', { exact: true }).fill(DEMO_PASSWORD)
  await page.keyboard.press('Enter')
  await converseAndReload(page, portal.origin, () => page.reload())
  expect(portal.pageErrors).toEqual([])
})

test('in the desktop program: write, read the streamed answer, and find everything after a reload', async () => {
  await using program = await openDesktop({ as: 'admin' })
  await converseAndReload(program.page, program.server.origin, () => program.contents.loadURL(program.url()))
})
