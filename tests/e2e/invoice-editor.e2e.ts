import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal } from '#tests/support/portal.ts'

test('an invoice for a new customer is written, authorised, mailed, paid in part and corrected', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/facturacion', today: '2026-06-15' })
  const { page, demo } = portal
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  const figure = (name: string) => expect.poll(() => field(name).textContent())
  async function emit() {
    await press('Emitir en ARCA')
    await press('Confirmar emisión')
    await page.getByText(/CAE \d{14} · vto/).waitFor()
  }

  await press('Nuevo comprobante')
  await press('Buscar por CUIT')
  await field('CUIT del cliente').fill('30-71234567-1')
  await page.keyboard.press('Enter')
  await field('Razón social').fill('Papelera Austral S.A.')
  await page.keyboard.press('Enter')
  await page.getByText('Doc. 30-71234567-1').waitFor()

  await field('Descripción').focus()
  await page.keyboard.type('Resmas A4')
  for (const keys of ['', '10', '1.000', '']) {
    await page.keyboard.press('Tab')
    await page.keyboard.type(keys)
  }
  for (const key of ['Tab', 'Enter', 'ArrowDown', 'Enter', 'Tab']) await page.keyboard.press(key)
  await figure('Total estimado').toContain('12.100,00')
  await page.keyboard.press('Enter')

  await page.getByRole('combobox', { name: 'Diseño del PDF' }).click()
  await page.getByRole('option', { name: 'Mayoristas' }).click()
  await emit()
  await field('Correo del cliente').fill('pagos@austral.example')
  await press('Confirmar destinatario')
  await page.getByText('Usaremos pagos@austral.example').waitFor()
  await press('Confirmar destinatario')
  await press('Enviar PDF por correo')
  await press('Enviar por correo')
  await expect.poll(() => mailboxOf(demo, demo)[0]?.to).toBe('pagos@austral.example')
  const pdf = await page.request.get(String(mailboxOf(demo, demo)[0]?.link))
  expect(await pdf.text()).toContain(Buffer.from('Pagos por transferencia.').toString('hex'))

  await page.getByRole('tab', { name: 'Cobros', exact: true }).click()
  await press('Registrar cobro')
  await page.keyboard.type('5000')
  await field('Referencia del cobro').fill('Op. 4471')
  await field('Importe retenido').fill('100')
  await press('Guardar cobro')
  await figure('Saldo pendiente').toContain('7.000,00')

  await press('Nota de crédito')
  await field('Cantidad').fill('1')
  await press('Guardar y revisar')
  await emit()
  await page.goBack()
  await figure('Saldo pendiente').toContain('5.790,00')
  expect(portal.pageErrors).toEqual([])
})

test('a browser connects Gmail through the consent page, and comes back to invoicing', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/facturacion' })
  const { page } = portal
  const { url } = await page.evaluate(async () => (await fetch('/api/invoicing/mail/start', { method: 'POST' })).json())
  expect(url).toMatch(/^\/api\//)
  await page.goto(url)
  await page.getByRole('button', { name: 'Permitir' }).click()
  await page.getByRole('heading', { name: 'Gmail conectado' }).waitFor()
  await page.getByRole('link', { name: 'Volver a BRIVOK' }).click()
  await page.getByRole('button', { name: 'Nuevo comprobante' }).waitFor()
  expect(await (await page.request.get('/api/invoicing/mail')).json()).toMatchObject({
    account: { email: 'admin@demo.test' },
  })
})
