import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal } from '#tests/support/portal.ts'

test('an invoice for a new customer is written, authorized, mailed, paid in part and corrected', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/facturacion', today: '2026-06-15' })
  const { page, demo } = portal
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  const expectFigure = (name: string) => expect.poll(() => field(name).textContent())
  async function issueInvoice() {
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
  await expectFigure('Total estimado').toContain('12.100,00')
  await page.keyboard.press('Enter')

  await page.getByRole('combobox', { name: 'Diseño del PDF' }).click()
  await page.getByRole('option', { name: 'Mayoristas' }).click()
  await issueInvoice()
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
  await expectFigure('Saldo pendiente').toContain('7.000,00')

  await press('Nota de crédito')
  await field('Cantidad').fill('1')
  await press('Guardar y revisar')
  await issueInvoice()
  await page.goBack()
  await expectFigure('Saldo pendiente').toContain('5.790,00')
  expect(portal.pageErrors).toEqual([])
})

/** Returns the texts of a PDF that the demonstration server created, in their order. */
const textsInPdf = (pdf: string) =>
  [...pdf.matchAll(/<([\da-f]*)> Tj/g)].map(([, hex = '']) =>
    Buffer.from(hex, 'hex').toString('latin1').replaceAll('\xa0', ' '),
  )

test.for(['es-AR', 'en-US', 'pt-BR'])(
  'in a browser with the language %s, the PDF contains what was typed',
  async (locale) => {
    await using portal = await openPortal({
      as: 'admin',
      path: '/facturacion',
      today: '2026-06-15',
      browser: { locale },
    })
    const { page } = portal
    const field = (name: string) => page.getByLabel(name, { exact: true }).last()
    const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
    async function type(name: string, text: string) {
      await field(name).click()
      await page.keyboard.type(text)
      // In a number input, the wheel would change the value.
      await page.mouse.wheel(0, 30)
    }
    async function choose(name: string, option: string) {
      await page.getByRole('combobox', { name }).last().click()
      await page.getByRole('option', { name: option, exact: true }).click()
    }

    await press('Nuevo comprobante')
    await press('Consumidor Final')
    await type('Descripción', 'Flete')
    await field('Cantidad').fill('2,5')
    await type('Precio unitario', '1.234,50')
    await press('Sin IVA')
    await choose('Alícuota de IVA', '21 %')
    await type('Descuento porcentual', '12,5')
    await press('Agregar ítem')
    await type('Descripción', 'Libro')
    await type('Precio unitario', '100')
    await choose('Alícuota de IVA', 'Exento')
    await page.getByText('Otros impuestos y percepciones').click()
    await press('Agregar percepción o impuesto')
    await type('Nombre del impuesto', 'IIBB')
    await type('Base imponible', '2000')
    await type('Importe', '60')
    await type('Alícuota (%)', '3,5')
    await press('Guardar y revisar')
    await page.getByRole('button', { name: 'Emitir en ARCA' }).waitFor()

    const id = new URL(page.url()).searchParams.get('invoice')
    const paper = textsInPdf(await (await page.request.get(`/api/invoicing/invoices/${id}/pdf`)).text())
    const from = paper.indexOf('Flete')
    expect(paper.slice(from, paper.indexOf('Hoja 1 de 1')).filter(Boolean)).toEqual([
      ...['Flete', '2,5', '1.234,50', '12,5%', '$ 2.700,47'],
      ...['Libro', '1', '100,00', '$ 100,00'],
      ...['IIBB · 3,5%', '$ 60,00'],
      ...['Total', '$ 2.860,47'],
      'IVA contenido en el total: $ 468,68',
    ])
    expect(portal.pageErrors).toEqual([])
  },
)

test('in a browser, Gmail is connected on its consent page, which returns to invoicing', async () => {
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
