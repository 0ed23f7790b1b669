import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('on a phone, a user records a purchase in installments, a fixed cost and an overdraft, and downloads a month', async () => {
  await using portal = await openPortal({
    as: 'admin',
    today: '2026-06-18',
    path: '/s/finanzas-personales',
    width: 390,
  })
  const { page } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const field = (label: string) => page.getByLabel(label, { exact: true })

  await button('Registrar movimiento').click()
  await field('Descripción').fill('Bicicleta')
  await field('Importe total').fill('300.000')
  await page.getByRole('combobox', { name: 'Medio de pago' }).click()
  await page.getByRole('option', { name: 'Tarjeta de crédito' }).click()
  await field('Cuotas').fill('3')
  await button('Guardar movimiento').click()
  await page.getByRole('row', { name: /Bicicleta.*Cuota 1\/3.*100\.000,00/ }).waitFor()

  await button('Mes siguiente').click()
  await page.getByRole('row', { name: /Bicicleta.*Cuota 2\/3/ }).waitFor()
  await page.getByRole('tab', { name: 'Suscripciones y fijos' }).click()
  await page.getByRole('listitem').filter({ hasText: 'Alquiler' }).getByText('Registrar en 2026-07').click()
  await page.getByRole('tab', { name: 'Resumen y presupuestos' }).click()
  await page.getByRole('row', { name: /Alquiler.*05\/07\/2026/ }).waitFor()
  await button('Tarjeta').click()
  const [file] = await Promise.all([page.waitForEvent('download'), button('CSV').click()])
  const csv = await readFile(await file.path(), 'utf8')
  expect(file.suggestedFilename()).toBe('finanzas-personales-2026-07-ars.csv')
  expect(csv).toContain('"Crédito";"2/3";"ARS";"100000.00"')
  expect(csv).not.toContain('Alquiler')

  await page.getByRole('tab', { name: 'Patrimonio' }).click()
  await button('Agregar cuenta').click()
  await field('Nombre').fill('Cuenta corriente')
  await field('Saldo').fill('-1.500')
  await button('Guardar cuenta').click()
  await page.getByText('-$ 1.500,00').waitFor()
  await button('Agregar cuenta').and(page.locator(':focus')).waitFor()
  expect(portal.pageErrors).toEqual([])
})
