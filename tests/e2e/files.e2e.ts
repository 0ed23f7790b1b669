import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal, type Portal } from '#tests/support/portal.ts'

const button = ({ page }: Portal, name: string) => page.getByRole('button', { name, exact: true })

async function send({ page }: Portal, text: string) {
  await page.locator('textarea').fill(text)
  await page.keyboard.press('Enter')
}

test('a workbook that the assistant creates opens beside the chat, and can be saved on the PC and in Drive', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/precios', today: '2026-06-15' })
  const { page } = portal
  await button(portal, 'Ver el espacio de trabajo').click()
  await send(portal, 'Armame una planilla con las ventas de abril')
  await page.getByText('entregas/Ventas en abril de 2026.xlsx').waitFor()
  await button(portal, 'Ver archivos de la conversación: 1').waitFor()

  await button(portal, 'Vista previa').click()
  const panel = page.getByRole('complementary', { name: 'Ventas en abril de 2026.xlsx' })
  await panel.getByRole('tab', { name: 'Por sucursal' }).click()
  const total = await panel
    .getByRole('row', { name: /^\d+ Total/ })
    .getByRole('cell')
    .last()
    .textContent()
  expect(await page.getByText('La planilla tiene').textContent()).toContain(`$\u00a0${total},`)

  const width = () => panel.evaluate((element) => element.getBoundingClientRect().width)
  const edge = panel.getByRole('separator')
  await edge.hover()
  await page.mouse.down()
  await page.mouse.move(1400, 400)
  await page.mouse.up()
  await expect.poll(width).toBe(340)
  await edge.dblclick()
  await expect.poll(width).toBe(480)

  await button(portal, 'Abrir en pantalla completa').click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('dialog').getByRole('link').click(),
  ])
  expect(download.suggestedFilename()).toBe('Ventas en abril de 2026.xlsx')
  expect((await readFile(await download.path())).toString('latin1', 0, 2)).toBe('PK')

  // Escape first closes the dialog, then leaves the composer, and only then closes the panel.
  await page.keyboard.press('Escape')
  await button(portal, 'Preguntar sobre este archivo').click()
  await expect.poll(() => page.locator('textarea:focus').inputValue()).toBe('Sobre «Ventas en abril de 2026.xlsx»: ')
  await page.keyboard.press('Escape')
  await edge.press('Escape')
  await panel.waitFor({ state: 'detached' })

  await button(portal, 'Guardar en Drive').click()
  const [folder] = await Promise.all([
    portal.context.waitForEvent('page'),
    page.getByRole('link', { name: 'En Drive' }).click(),
  ])
  await folder.getByRole('heading', { name: 'Ventas en abril de 2026.xlsx' }).waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('on a phone, an attached PDF opens in the panel, which closes when the user asks about the file', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/adjuntos' })
  const { page } = portal
  await button(portal, 'Ver archivos de la conversación: 2').click()
  await page.setViewportSize({ width: 390, height: 800 })
  const panel = page.getByRole('dialog', { name: 'Archivos' })
  await panel.getByRole('button', { name: /Cotización de papel/ }).click()
  await panel.getByRole('img', { name: 'Página 1 del archivo' }).waitFor()
  await button(portal, 'Preguntar sobre este archivo').click()
  await panel.waitFor({ state: 'detached' })
  await expect.poll(() => page.locator('textarea:focus').inputValue()).toBe('Sobre «Cotización de papel.pdf»: ')
})

test('the workspace reports a failed list or file, and still offers a file that it cannot display', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/precios' })
  const { page } = portal
  await page.route('/api/workspace', (route) =>
    route.fulfill({ status: 403, json: { error: 'El espacio no responde.' } }),
  )
  await button(portal, 'Ver el espacio de trabajo').click()
  await page.getByText('El espacio no responde.').waitFor()
  await page.unroute('/api/workspace')
  await button(portal, 'Volver a intentar').click()

  portal.faults.add({ path: '/workspace/file', status: 500 })
  await page.getByRole('button', { name: /^criterios\.md/ }).click()
  await button(portal, 'Volver a intentar').click()
  await page.getByText('# Criterios de trabajo').waitFor()
  await page.getByRole('button', { name: /^Portada\.png/ }).click()
  await page.getByText('No se puede mostrar acá').waitFor()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('link', { name: 'Descargar', exact: true }).click(),
  ])
  expect((await readFile(await download.path())).toString('latin1', 1, 4)).toBe('PNG')
})
