import { expect, test } from 'vitest'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { openPortal } from '#tests/support/portal.ts'

test('one user adjusts an account and prepares its close, and only another user can certify it', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/conciliacion-bancaria', today: '2026-06-18' })
  const { page, context } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  async function certify() {
    await button('Aprobar y bloquear').click()
    await button('Confirmar').click()
  }

  await page.getByRole('searchbox', { name: 'Buscar cuenta o banco…' }).fill('bbva')
  await page.getByRole('listitem').filter({ hasText: 'BBVA' }).getByRole('button', { name: 'Confirmar cruces' }).click()
  await page.getByRole('button', { name: /^Confirmar las \d+$/ }).click()
  await page.getByRole('dialog').getByText('Guardamos los cambios').waitFor()
  await button('Cerrar').click()

  await button('Excepciones y cierre').click()
  await page.getByRole('button', { name: /^Comisión \/ arancel · / }).click()
  await button('Asiento de ajuste').first().click()
  await page.getByLabel('Cuenta bancaria').fill('BBVA')
  await page.getByLabel('Cuenta de contrapartida').fill('Gastos bancarios')
  await button('Contabilizar asiento').click()
  await page.getByText(/Asiento de ajuste #\d+ contabilizado/).waitFor()
  await button('Preparar cierre').click()
  await certify()
  await page.getByText('Quien preparó el cierre no puede certificarlo').waitFor()

  await page.goto('about:blank')
  await context.request.post('/api/auth/login', { data: { username: 'contador@demo.test', password: DEMO_PASSWORD } })
  await context.request.post('/api/estudio/cambiar', { data: { org_id: 'cruz-del-sur' } })
  await context.addInitScript("try { localStorage.setItem('brivok.bienvenida.v2.contador@demo.test', '1') } catch {}")
  await page.goto('/s/conciliacion-bancaria?corrida=bbva-2026-04')
  await button('Excepciones y cierre').click()
  await certify()
  await page.getByText('Certificó: Esteban Ferreyra').waitFor()
  expect(portal.pageErrors).toEqual([])
})
