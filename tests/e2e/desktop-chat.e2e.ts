import { readFileSync } from 'node:fs'
import { setTimeout as pause } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import { scratchFolder } from '../../src/scratch-folder.fixture.ts'

test('files from the Explorer, the file dialog and a dropped folder reach the assistant, and the taskbar shows its answer', async () => {
  const at = scratchFolder({
    'ventas.csv': 'mes;total\nmayo;100',
    'compras.csv': 'mes;total\nmayo;40',
    'saldo.csv': 'banco;saldo',
    'cierre/notas.txt': 'Falta el extracto.',
  })
  // The first file must wait until the user has signed in.
  await using program = await openDesktop({ as: 'admin', args: [at('ventas.csv')] })
  const { page, desktop, window, drop, url } = program
  const field = page.getByRole('main').getByPlaceholder(/Preguntá/)
  await page.getByText('ventas.csv').waitFor()

  await desktop.startSecond([at('compras.csv')])
  await page.getByText('compras.csv').waitFor()
  await drop([at('cierre')], field)
  await page.getByText('notas.txt').waitFor()
  await page.getByRole('button', { name: 'Adjuntar o mencionar' }).click()
  await page.getByRole('menuitem', { name: /^Adjuntar archivos/ }).click()
  const dialog = await desktop.dialogs.open()
  dialog.choose(at('saldo.csv'))
  await page.getByText('saldo.csv').waitFor()

  await field.fill('Revisá estos archivos')
  window.blur()
  await field.press('Enter')
  await expect.poll(() => window.decorations.overlay?.description).toBe('1 respuesta lista')

  const stored = await page.evaluate(
    async (path) => (await fetch(path)).text(),
    url().replace(/.*\/c\//, '/api/conversations/'),
  )
  for (const name of ['ventas.csv', 'compras.csv', 'notas.txt']) expect(stored).toContain(name)
  expect(desktop.pageErrors).toEqual([])
})

test('a file that is dropped on a page of the assistant is attached to the message, and the page does not get it', async () => {
  const at = scratchFolder({ 'sueldos.csv': 'legajo;sueldo' })
  await using program = await openDesktop({ as: 'admin' })
  const { page, drop } = program
  const { field, button } = createChatDriver(page)
  await field.fill('Armá un canvas para comparar las sucursales.')
  await field.press('Enter')
  const frame = page.locator('iframe')
  await frame.contentFrame().locator('body').waitFor()
  await frame.hover()
  await page.mouse.move(-1, -1)
  await drop([at('sueldos.csv')], frame)
  await button('Quitar sueldos.csv').waitFor()
})

test('a report is shown in the program, saved on the PC and opened in Drive', async () => {
  await using program = await openDesktop({ as: 'admin' })
  const { page, desktop, contents } = program
  const { notifications, openedAddresses } = desktop.system
  await contents.loadURL('brivok://app/c/informe')
  await page.getByRole('img', { name: 'Página 1 del archivo' }).waitFor()

  await page.getByRole('link', { name: 'Descargar', exact: true }).last().click()
  const dialog = await desktop.dialogs.save()
  dialog.choose()
  await expect.poll(() => notifications.length).toBe(1)
  expect(readFileSync(dialog.defaultPath ?? '', 'latin1')).toMatch(/^%PDF/)

  await page.getByRole('button', { name: 'Guardar en Drive' }).last().click()
  await page.getByRole('link', { name: 'En Drive' }).click()
  const question = await desktop.dialogs.messageBox()
  await pause(700)
  question.press('Abrir')
  await expect.poll(() => openedAddresses.length).toBe(1)
  expect(await (await fetch(openedAddresses[0] ?? '')).text()).toContain('Facturas por cobrar.pdf')
  expect(desktop.pageErrors).toEqual([])
})
