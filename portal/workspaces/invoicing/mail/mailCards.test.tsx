import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { SETUP } from '../samples.fixture.ts'
import {
  chooseOption,
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingScreen,
} from '../screen.fixture.tsx'
import { InvoicingAutomaticMail } from './InvoicingAutomaticMail.tsx'
import { InvoicingMailAccount } from './InvoicingMailAccount.tsx'

const openAccount = (responses: Responses = {}) =>
  renderInvoicingScreen(<InvoicingMailAccount setup={{ ...SETUP, isGlobalAdmin: true }} />, {
    'GET /mail': { account: null, available: true },
    'GET /mail/platform': { clientId: 'app-1', hasSecret: true, callback: 'https://brivok.example/api/mail/callback' },
    'GET /mail/transactional': {
      configured: true,
      provider: 'smtp',
      fromEmail: 'f@a.example',
      fromName: 'Sur',
      active: true,
    },
    'PUT /mail/platform': {},
    'PUT /mail/transactional': {},
    ...responses,
  })

test('an outdated desktop program asks for an update, and a current one opens the browser', async () => {
  const bridge = {}
  vi.stubGlobal('brivokDesktop', bridge)
  const { posted } = await openAccount()
  await findButton('Conectar Gmail').click()
  await expectVisibleText('Actualizá BRIVOK para conectar Gmail desde la app.')
  const { connectInvoiceMail } = Object.assign(bridge, { connectInvoiceMail: vi.fn() })
  await findButton('Conectar Gmail').click()
  await expect.poll(() => connectInvoiceMail).toHaveBeenCalledOnce()
  expect(posted()).toEqual([])
})

test('Gmail cannot be connected until an administrator has enabled Google', async () => {
  await openAccount({ 'GET /mail': { account: null, available: false } })
  await expectVisibleText(/^Un administrador global tiene que habilitar Google/)
  await expect.element(findButton('Conectar Gmail')).toBeDisabled()
})

test('only the secret of the chosen provider is sent and then cleared, and a stored Google secret is kept', async () => {
  const { posted } = await openAccount()
  await findButton('Editar configuración').click()
  await findLabeledField('Contraseña').fill('smtp-pass')
  await chooseOption('Proveedor', /Resend/)
  await findLabeledField('Clave de Resend').fill('re_1')
  await findButton('Guardar correo transaccional').click()
  await expect.element(findLabeledField('Clave de Resend')).not.toBeInTheDocument()
  await findButton('Editar configuración').click()
  await expect.element(findLabeledField('Clave de Resend')).toHaveValue('')

  await page.getByText('Revisar conexión de Google').click()
  await findButton('Guardar conexión').click()
  await expect
    .poll(posted)
    .toEqual([
      { provider: 'resend', fromEmail: 'f@a.example', fromName: 'Sur', active: true, resend: { apiKey: 're_1' } },
      { clientId: 'app-1' },
    ])
})

test('unsaved text for one company is kept while the settings of another one are shown', async () => {
  function Companies() {
    const [issuerId, setIssuerId] = useState('real')
    return (
      <>
        <input type="button" value="Otra empresa" onClick={() => setIssuerId(issuerId === 'real' ? 'test' : 'real')} />
        <InvoicingAutomaticMail issuerId={issuerId} setup={SETUP} />
      </>
    )
  }
  const settings = { autoSend: false, sender: null, designId: null, note: '' }
  await renderInvoicingScreen(<Companies />, {
    'GET /issuers/real/delivery': settings,
    'GET /issuers/test/delivery': settings,
  })
  const message = page.getByRole('textbox', { name: 'Mensaje para tus clientes (opcional)' })
  await message.fill('Gracias por su compra')
  for (const text of ['', 'Gracias por su compra']) {
    await findButton('Otra empresa').click()
    await expect.element(message).toHaveValue(text)
  }
})

test('activating automatic mail needs confirmation, and pausing it does not', async () => {
  const { posted } = await renderInvoicingScreen(<InvoicingAutomaticMail issuerId="real" setup={SETUP} />, {
    'GET /issuers/real/delivery': { autoSend: true, sender: null, designId: null, note: 'Hola' },
    'PUT /issuers/real/delivery': {},
  })
  await expectVisibleText('Activo desde una cuenta que ya no está conectada.')
  await findButton('Guardar envío automático').click()
  await clickInDialog('Activar envío automático')
  await findButton('Pausar envíos automáticos').click()
  await expect
    .poll(posted)
    .toEqual([true, false].map((on) => ({ autoSend: on, confirmed: on, designId: null, note: 'Hola' })))
})
