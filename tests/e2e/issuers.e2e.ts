import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

const OWNER = { name: 'Ana', username: 'ana@demo.test', password: 'una-clave-larga-1', org: 'Ledesma' }

test('on an empty installation a company is registered, connected by its certificate and given a product', async () => {
  await using portal = await openPortal({ empty: true, path: null })
  const { page } = portal
  await page.request.post('/api/auth/setup', { data: OWNER })
  await page.addInitScript(`localStorage.setItem('brivok.bienvenida.v2.${OWNER.username}', '1')`)
  await page.goto('/facturacion')
  const press = (name: string | RegExp) => page.getByRole('button', { name }).click()
  const sees = (text: string) => page.getByText(text).first().waitFor()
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
  await sees('Ese archivo no es un certificado')
  await loadCertificate('-----BEGIN CERTIFICATE-----')
  await press('Comprobar conexión')
  await sees('Acceso comprobado')
  await press('Habilitar emisión')
  await sees('Listo: ya podés emitir comprobantes de esta empresa.')
  expect(await page.getByLabel('Habilitar emisión para esta empresa').isChecked()).toBe(true)
  // The page lets go of a tab only once its action has ended.
  await page.getByRole('button', { name: 'Guardar empresa' }).click({ trial: true })

  await page.getByRole('tab', { name: 'Productos y servicios' }).click()
  await page.getByRole('textbox', { name: 'Nombre', exact: true }).fill('Resma A4')
  await page.getByLabel('Precio sin IVA').fill('12.000')
  await press('Guardar producto')
  await page.getByRole('button', { name: /^Resma A4.*12\.000,00/ }).waitFor()
  await page.getByRole('button', { name: 'Guardar producto' }).click({ trial: true })

  await press(/^Ledesma.*PV 00004.*Facturación real/)
  await sees('Acceso configurado')
  expect(portal.pageErrors).toEqual([])
})
