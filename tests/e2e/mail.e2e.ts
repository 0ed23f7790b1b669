import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal } from '#tests/support/portal.ts'

test('a user connects a mailbox, writes a mail with a template and an invoice, sends it once, and reads new mail', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/correo', today: '2026-06-18' })
  const { page, demo } = portal
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  const waitForText = (text: string | RegExp) => page.getByText(text).filter({ visible: true }).first().waitFor()
  async function choose(name: string, option: string) {
    await field(name).click()
    await page.getByRole('option', { name: option }).first().click()
  }

  await press('Descartar')
  await page.getByRole('dialog').getByRole('button', { name: 'Descartar' }).click()
  await page.getByRole('heading', { name: /^Pedido de precios/ }).waitFor()

  await press('mariana@cruzdelsur.test')
  await press('Conectar Outlook')
  await press('Permitir')
  await waitForText('Tu cuenta quedó conectada.')

  await page.getByRole('tab', { name: 'Firmas y plantillas' }).click()
  await press('Detectar de mis enviados')
  await waitForText(/Detectamos esta firma en tus últimos 3 correos/)
  await field('Texto de la firma').fill('Mariana, de Cruz del Sur')
  await press('Guardar firma')
  await waitForText('Firma guardada.')
  await field('Nombre de la plantilla').fill('Factura del mes')
  await field('Texto de la plantilla').fill('Va la factura.')
  await press('Guardar plantilla')
  await page.getByRole('listitem').filter({ hasText: 'Factura del mes' }).getByRole('button', { name: 'Usar' }).click()

  await choose('Cuenta para enviar', 'admin@demo.test')
  await field('Para').pressSequentially('hotel')
  await waitForText('Sugeridos:')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  const to = await field('Para').inputValue()
  expect(to).toMatch(/^[^,]+@[^,]+$/)
  await choose('Adjuntar comprobante PDF', 'Factura')
  await page.getByRole('button', { name: /^Quitar Factura/ }).waitFor()
  await press('Guardar para revisar')
  await press(/^Vista previa de Factura/)
  await page.getByRole('dialog').getByRole('img', { name: 'Página 1 del archivo' }).waitFor()
  await page.keyboard.press('Escape')

  // The mail is sent but the response is lost: the page must not offer to send it again.
  await page.request.post('/__demo/faults', {
    data: { path: '/drafts/', method: 'POST', status: 500, afterWork: true },
  })
  await press('Revisar y enviar')
  await press('Enviar correo')
  await page.getByRole('button', { name: 'Seguimiento' }).waitFor()
  expect(await page.getByRole('button', { name: 'Revisar y enviar', exact: true }).count()).toBe(0)
  expect(mailboxOf(demo, demo).filter(({ from }) => from)).toMatchObject([
    {
      from: 'admin@demo.test',
      to,
      text: 'Va la factura.\n\nMariana, de Cruz del Sur',
      attachments: [expect.stringMatching(/^Factura .*\.pdf$/)],
    },
  ])

  for (const step of ['Crear mi dirección', 'Completar dirección', 'Ver recibidos', 'Más mensajes']) await press(step)
  await page.getByRole('button', { name: 'Primeros mensajes' }).waitFor()
  await press(/^\(Sin asunto\)/)
  await waitForText('<b>40 cajas</b>')
  expect(portal.pageErrors).toEqual([])
})
