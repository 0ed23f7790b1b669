import { expect, test } from 'vitest'
import type { Organization } from '#demo/accounts.ts'
import { companyOf } from '#demo/company/company.ts'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('the assistant changes nothing before the user allows it, and what was allowed is in the records', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15' })
  const { page, demo } = portal
  const chat = createChatDriver(page)
  const { invoices, payments, supplierPayments } = companyOf(demo.organizations[0] as Organization, demo).trade
  const [collected, paid] = [payments.length, supplierPayments.length]
  const cards = page.getByRole('group', { name: 'Confirmación de una acción' })
  const executed = () => cards.getByText('Aprobada y ejecutada').count()

  await chat.send('Emití de nuevo la última factura en pesos y la última en dólares.')
  await chat.waitForText('Dejé listos los borradores')
  const states = () => invoices.slice(-2).map(({ currency, state }) => `${currency} ${state}`)
  expect(states()).toEqual(['ARS draft', 'USD draft'])
  await chat.button('Emitir 2 comprobantes').press('Enter')
  await chat.waitForText('Confirmaste esta solicitud.')
  await chat.waitForText('ARCA respondió')
  expect(states()).toEqual(['ARS issued', 'USD issued'])
  expect(await cards.locator(':focus').count()).toBe(1)

  await chat.send('Registrá el cobro de las tres facturas más vencidas.')
  await chat.waitForText('Preparé los cobros.')
  await chat.button('Regenerar respuesta').click()
  await chat.waitForText('Preparé los cobros.')
  await chat.button('Confirmar las 3').last().press('Enter')
  await expect.poll(executed).toBe(3)
  expect(payments).toHaveLength(collected + 3)

  await chat.send('demo: permiso ajeno')
  await chat.waitForText('Solo quien lo pidió')
  await page.reload()
  await chat.waitForText('Solo quien lo pidió')
  expect(await cards.getByRole('button').count()).toBe(0)

  await chat.send('demo: permiso fallido')
  await chat.waitForText('va a fallar')
  const [always, failed] = [chat.button('Permitir siempre'), cards.getByText('Aprobada, pero no se pudo completar')]
  async function clickUntilApproved() {
    // On a busy machine, the first click can come so soon after the approval has appeared that the portal ignores it.
    await always.click({ timeout: 1000 }).catch(() => {})
    return failed.count()
  }
  await expect.poll(clickUntilApproved).toBe(1)
  expect(supplierPayments).toHaveLength(paid)
  await chat.send('Registrá el pago de la orden de compra más vencida.')
  await expect.poll(executed).toBe(4)
  await chat.button('Regenerar respuesta').click()
  await chat.button('Pedir de nuevo').click()
  await chat.waitForText('Registro el pago cuando lo confirmes.')
  expect(supplierPayments).toHaveLength(paid + 1)
  expect(portal.pageErrors).toEqual([])
})

test('the user can follow background tasks, and an answer lists its changes', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15' })
  const { page } = portal
  const chat = createChatDriver(page)
  const workspace = (role: 'complementary' | 'dialog') => page.getByRole(role, { name: 'Detalle del trabajo' })

  await chat.send('Revisá en paralelo la cuenta de cada cliente con deuda.')
  await chat.waitForText('Un ayudante está revisando')
  await chat.waitForText(/^Listo$/)
  await chat.button('Ver el espacio de trabajo').click()
  await chat.button('Ver detalle').click()
  await workspace('complementary').getByText('Cargar actividad anterior').waitFor()
  await page.setViewportSize({ width: 1279, height: 900 })
  await workspace('dialog').waitFor()
  await page.setViewportSize({ width: 1280, height: 900 })
  await workspace('complementary').waitFor()
  await chat.button('Ver detalle').press('Escape')
  await workspace('complementary').waitFor({ state: 'detached' })
  await chat.send('demo: eventos')
  await page.getByRole('button', { name: 'Ver diseño en vivo', pressed: true }).waitFor()
  await chat.button('Ver detalle').click()
  await workspace('complementary').waitFor()

  await chat.send('Actualizá los datos de Galicia.')
  await chat.waitForText(/Galicia al día/)
  await chat.send('Prepará borradores iguales a las últimas seis facturas.')
  await chat.waitForText('6 cambios aplicados')
  await chat.button('Ver 1 más (6 en total)').click()
  await chat.waitForText(/^USD\s/)
  await page.getByRole('link', { name: 'Ver en Facturación' }).click()
  await page.waitForURL('**/facturacion*')
  expect(portal.pageErrors).toEqual([])
})
