import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a subscriber of a new plan wants to cancel, and the alert disappears when the ticket is closed', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/servicios-crm', today: '2026-06-26' })
  const { page } = portal
  const press = (name: string) => page.getByRole('button', { name }).click()
  const type = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text)
  const openTab = (name: string) => page.getByRole('tab', { name }).click()
  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).click()
    await page.getByRole('option', { name: option }).click()
  }

  await openTab('Planes y Bundles')
  await type('Código', 'CAFE')
  await type('Nombre del plan', 'Café de oficina')
  await type('Precio mensual', '40.000')
  await type('Promo %', '25')
  await type('Meses de promo', '6')
  await press('Guardar plan')
  await page.getByText('Plan «Café de oficina» guardado en el catálogo.').waitFor()

  await openTab('Suscripciones')
  await type('Cliente', 'Estudio Lavalle')
  await choose('Plan', 'Café de oficina')
  await press('Activar abono')
  await page.getByRole('row', { name: /Estudio Lavalle.*6 meses restantes.*26\/06\/2026.*30\.000,00/ }).waitFor()

  await openTab('Tickets y SLA')
  await type('Cliente', 'Estudio Lavalle')
  await choose('Tipo', 'Pedido de baja')
  await choose('Prioridad', 'Alta')
  await type('Asunto', 'Se mudan')
  await press('Abrir ticket')
  await page.getByText('Ticket #1049 abierto con SLA de 12 h.').waitFor()
  await openTab('Retención')
  const alert = page.getByRole('listitem').filter({ hasText: 'Estudio Lavalle' })
  await alert.getByText('Riesgo alto').waitFor()

  await openTab('Tickets y SLA')
  await press('Resolver #1049')
  await page.getByText('Ticket #1049 marcado como resuelto.').waitFor()
  await openTab('Retención')
  await page.getByText('Pidió la baja').first().waitFor()
  await expect.poll(() => alert.count()).toBe(0)
  expect(portal.pageErrors).toEqual([])
})
