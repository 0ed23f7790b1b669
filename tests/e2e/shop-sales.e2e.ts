/*
 * Connects an online shop account, links the product that an order lacks and turns that order into
 * an invoice draft. The total read from the order's row must appear again in the draft, whose
 * price has to stay locked. The account and the issuer must be saved first, because the orders are
 * handled after that.
 */
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a Mercado Libre account is connected, and an order becomes a draft after its product is linked', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15', path: '/facturacion?tab=online' })
  const { page } = portal
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  async function choose(name: string, option: string | RegExp) {
    await page.getByRole('combobox', { name }).click()
    await page.getByRole('option', { name: option }).click()
  }

  await press('Conectar cuenta de Mercado Libre')
  await press('Permitir')
  await page.getByRole('heading', { name: 'Mercado Libre conectado' }).waitFor()
  await page.getByRole('link', { name: 'Volver a BRIVOK' }).click()
  await choose('Cuenta de Mercado Libre', 'Cuenta 3')
  // The filter on the placeholder text makes sure that no issuer has been chosen yet.
  await page.getByRole('combobox', { name: 'Emisor de tus pedidos' }).filter({ hasText: 'Elegí tu emisor' }).click()
  await page.getByRole('option').nth(1).click()
  await press('Guardar preferencias')
  await page.getByText('Guardamos tus preferencias.').waitFor()

  const waiting = page.getByRole('row').filter({ hasText: 'Falta vincular un producto' }).first()
  await waiting.getByRole('button', { name: /Ver productos/ }).click()
  // The row is found again by the button's new label. A locator is evaluated at each use, so
  // `waiting` would point to another row once this order loses its "Falta vincular un producto".
  const order = page.getByRole('row').filter({ hasText: 'Ocultar productos' })
  const total = await order.getByRole('cell').nth(2).innerText()
  await page.getByRole('combobox', { name: 'Producto de tu catálogo para el IVA' }).click()
  await page
    .getByRole('option', { name: /IVA 21%/ })
    .first()
    .click()
  // Linking takes effect after the click on the option, so the draft is prepared only once the
  // mark has left the row.
  await order.getByText('Falta vincular').waitFor({ state: 'detached' })
  await order.getByRole('button', { name: 'Preparar borrador' }).click()

  await page.getByRole('button', { name: 'Emitir en ARCA' }).waitFor()
  await page.getByText(total).first().waitFor()

  // The price of a paid order cannot be changed.
  await press('Editar')
  // Waiting for the field matters here because the checks below read the state at that moment.
  const price = page.getByLabel('Precio unitario').first()
  await price.waitFor()
  expect([await price.isEditable(), await page.getByText('Con IVA incluido').first().isEnabled()]).toEqual([
    false,
    false,
  ])
  expect(portal.pageErrors).toEqual([])
})
