import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal } from '#tests/support/portal.ts'

test("a global administrator changes the sender of the service's mails, tests it, and sends an announcement to a company", async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, demo } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  async function openSystem() {
    await button('Configuración').click()
    await page.getByRole('tab', { name: 'Sistema' }).click()
  }

  await openSystem()
  await page.getByLabel('Correo del remitente').fill('equipo@demo.test')
  await button('Volver a autorizar Gmail').click()
  await button('Permitir').click()
  await page.getByText('Google confirmó equipo@demo.test.').waitFor()
  await page.getByRole('link', { name: 'Volver a BRIVOK AI' }).click()

  await openSystem()
  await button('Enviar correo de prueba').click()
  await page.getByText('Fijate que llegue desde equipo@demo.test.').waitFor()
  expect(mailboxOf(demo, demo)[0]).toMatchObject({ from: 'equipo@demo.test', to: 'admin@demo.test' })

  await button('Ejemplo 3').click()
  await page.getByLabel('Título').fill('Más bancos')
  await button('Vista previa').click()
  const announcement = page.getByRole('dialog', { name: 'Más bancos' })
  await announcement.getByRole('button', { name: 'Entendido' }).click()
  await announcement.waitFor({ state: 'detached' })
  await page.getByRole('combobox', { name: 'Audiencia' }).click()
  await page.getByRole('option', { name: 'Cruz del Sur Insumos' }).click()
  await page.getByLabel('Publicado · mostrar').check()
  await button('Guardar anuncio').click()
  await page.getByText('Anuncio publicado').waitFor()

  await page.reload()
  await announcement.getByRole('button', { name: 'Ver conexiones' }).click()
  await page.getByRole('heading', { name: 'Conexiones' }).waitFor()
  expect(portal.pageErrors).toEqual([])
})
