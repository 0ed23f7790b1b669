import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { SETUP } from '../samples.fixture.ts'
import { button, choose, clickInDialog, field, openInvoicing, type Responses, shows } from '../screen.fixture.tsx'
import { InvoicingAutomaticMail } from './InvoicingAutomaticMail.tsx'
import { InvoicingMailAccount } from './InvoicingMailAccount.tsx'

const openAccount = (responses: Responses = {}) =>
  openInvoicing(<InvoicingMailAccount setup={{ ...SETUP, isGlobalAdmin: true }} />, {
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
  await button('Conectar Gmail').click()
  await shows('Actualizá BRIVOK para conectar Gmail desde la app.')
  const { connectInvoiceMail } = Object.assign(bridge, { connectInvoiceMail: vi.fn() })
  await button('Conectar Gmail').click()
  await expect.poll(() => connectInvoiceMail).toHaveBeenCalledOnce()
  expect(posted()).toEqual([])
})

test('Gmail cannot be connected until an administrator has enabled Google', async () => {
  await openAccount({ 'GET /mail': { account: null, available: false } })
  await shows(/^Un administrador global tiene que habilitar Google/)
  await expect.element(button('Conectar Gmail')).toBeDisabled()
})

test('only the secret of the chosen provider is sent and then cleared, and a stored Google secret is kept', async () => {
  const { posted } = await openAccount()
  await button('Editar configuración').click()
  await field('Contraseña').fill('smtp-pass')
  await choose('Proveedor', /Resend/)
  await field('Clave de Resend').fill('re_1')
  await button('Guardar correo transaccional').click()
  await expect.element(field('Clave de Resend')).not.toBeInTheDocument()
  await button('Editar configuración').click()
  await expect.element(field('Clave de Resend')).toHaveValue('')

  await page.getByText('Revisar conexión de Google').click()
  await button('Guardar conexión').click()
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
  await openInvoicing(<Companies />, {
    'GET /issuers/real/delivery': settings,
    'GET /issuers/test/delivery': settings,
  })
  const message = page.getByRole('textbox', { name: 'Mensaje para tus clientes (opcional)' })
  await message.fill('Gracias por su compra')
  for (const text of ['', 'Gracias por su compra']) {
    await button('Otra empresa').click()
    await expect.element(message).toHaveValue(text)
  }
})

test('activating automatic mail needs confirmation, and pausing it does not', async () => {
  const { posted } = await openInvoicing(<InvoicingAutomaticMail issuerId="real" setup={SETUP} />, {
    'GET /issuers/real/delivery': { autoSend: true, sender: null, designId: null, note: 'Hola' },
    'PUT /issuers/real/delivery': {},
  })
  await shows('Activo desde una cuenta que ya no está conectada.')
  await button('Guardar envío automático').click()
  await clickInDialog('Activar envío automático')
  await button('Pausar envíos automáticos').click()
  await expect
    .poll(posted)
    .toEqual([true, false].map((on) => ({ autoSend: on, confirmed: on, designId: null, note: 'Hola' })))
})
