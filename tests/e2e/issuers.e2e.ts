import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal } from '#tests/support/portal.ts'

const OWNER = { name: 'Ana', username: 'ana@demo.test', password: 'una-clave-larga-1', org: 'Ledesma' }

test('from an empty installation to an issued, mailed and paid invoice that the assistant knows', async () => {
  await using portal = await openPortal({ empty: true, path: null })
  const { page } = portal
  await page.request.post('/api/auth/setup', { data: OWNER })
  await page.addInitScript(`try { localStorage.setItem('brivok.bienvenida.v2.${OWNER.username}', '1') } catch {}`)
  await page.goto('/facturacion')
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click()
  const waitForText = (text: string) => page.getByText(text).first().waitFor()
  async function loadCertificate(text: string) {
    const file = { name: 'arca.crt', mimeType: 'text/plain', buffer: Buffer.from(text) }
    await page.getByLabel('Certificado entregado por ARCA').setInputFiles(file)
    await press('Guardar certificado')
  }

  await press('Configurar facturación')
  await press('Buscar mis empresas en ARCA')
  await press('Elegir: Ledesma')
  await page.getByRole('combobox', { name: 'Conexión con ARCA' }).click()
  await page.getByRole('option', { name: 'Usar un certificado propio' }).click()
  await page.getByLabel('Revisé los datos').check()
  await press('Registrar empresa')
  const [request] = await Promise.all([page.waitForEvent('download'), press('Descargar solicitud de certificado')])
  expect(request.suggestedFilename()).toBe('BRIVOK-30712345671-produccion.csr')
  await loadCertificate('Una carta')
  await waitForText('Ese archivo no es un certificado')
  await loadCertificate('-----BEGIN CERTIFICATE-----')
  await press('Comprobar conexión')
  await waitForText('Acceso comprobado')
  await page.getByLabel('Habilitar emisión para esta empresa').check()
  await press('Guardar empresa')
  // The page blocks a change of tab until its action has finished.
  await page.getByRole('button', { name: 'Guardar empresa' }).click({ trial: true })

  await page.getByRole('tab', { name: 'Productos y servicios' }).click()
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Resma A4')
  await page.getByLabel('Precio sin IVA').fill('12.000')
  await press('Guardar producto')
  await page.getByRole('button', { name: /^Resma A4.*12\.000,00/ }).waitFor()
  await page.getByRole('button', { name: 'Guardar producto' }).click({ trial: true })

  await press(/^Ledesma.*PV 00004.*Facturación real/)
  await waitForText('Acceso configurado')

  await page.getByLabel('Identificador de la aplicación de Google').fill('brivok')
  await page.getByLabel('Secreto de la aplicación').fill('secreto')
  await press('Guardar conexión')
  await waitForText('Guardamos la conexión con Google.')
  await press('Conectar Gmail')
  await press('Permitir')
  await page.getByRole('link', { name: /^Volver/ }).click()

  await press('Nuevo comprobante')
  await press('Buscar por CUIT')
  await page.getByLabel('CUIT del cliente').fill('30-71234567-1')
  await page.keyboard.press('Enter')
  await page.getByLabel('Razón social').fill('Papelera Austral S.A.')
  await page.keyboard.press('Enter')
  await waitForText('Doc. 30-71234567-1')
  await page.getByRole('combobox', { name: 'Elegir producto del catálogo' }).click()
  await page.getByRole('option', { name: 'Resma A4' }).click()
  await page.getByRole('combobox', { name: 'Alícuota de IVA' }).click()
  await page.getByRole('option', { name: '21' }).click()
  await press('Guardar y revisar')
  await press('Emitir en ARCA')
  await press('Confirmar emisión')
  await waitForText('CAE ')

  await page.getByLabel('Correo del cliente').fill('pagos@austral.example')
  await press('Confirmar destinatario')
  await waitForText('Usaremos pagos@austral.example')
  await press('Confirmar destinatario')
  await press('Enviar PDF por correo')
  await press('Enviar por correo')
  await expect.poll(() => mailboxOf(portal.demo, portal.demo)[0]?.to).toBe('pagos@austral.example')

  await page.getByRole('tab', { name: 'Cobros', exact: true }).click()
  await press('Registrar cobro')
  await page.getByLabel('Importe cobrado').fill('14.520')
  await page.getByLabel('Referencia del cobro').fill('Op. 4471')
  await press('Guardar cobro')
  await page.getByLabel('Importe cobrado').waitFor({ state: 'hidden' })

  await page.getByRole('combobox', { name: /Preguntá/ }).fill('¿Cuánto vendí este mes?')
  await press('Enviar')
  await waitForText('$ 14.520,00')
  expect(portal.pageErrors).toEqual([])
})
