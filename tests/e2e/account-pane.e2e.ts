/*
 * Drives the account settings in a browser and checks that access changes reach the people
 * concerned. The first test follows one administrator through sessions, two-step sign-in and an
 * invitation, then asks the API what the invited accountant may see. The second changes a member's
 * access in the demo data while his page is open, and moves the page's clock forward so that it
 * notices without a reload.
 */
import { expect, test } from 'vitest'
import type { UserAccess } from '#core/api/sessionRecords.ts'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { createAccessForProfile } from '#demo/areas/accounts/profiles.ts'
import { computeTotpCode } from '#demo/areas/accounts/totpCodes.ts'
import { openPortal } from '#tests/support/portal.ts'

test('an administrator secures her account, then gives an external accountant access to one company', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const code = page.getByLabel('Código de 6 dígitos')

  await button('Configuración').click()
  await page.getByRole('button', { name: /^Cerrar Firefox · Linux, / }).click()
  await page.getByText('203.0.113.77').waitFor({ state: 'detached' })
  // The pressed button disappears with its row, so the focus must have moved to something else
  // inside the region.
  await page.getByRole('region', { name: 'Sesiones abiertas' }).locator(':focus').waitFor()

  await button('Activar').click()
  const secret = await page.locator('form code').innerText()
  await code.fill(computeTotpCode(secret))
  await button('Confirmar y activar').click()
  await page.getByText('Te quedan 8 códigos de recuperación').waitFor()
  await button('Ya los guardé').click()
  await button('Generar códigos nuevos').click()
  // The secret read at set-up stays valid, so it also computes the codes that confirm new recovery
  // codes and the deactivation.
  await code.fill(computeTotpCode(secret))
  await code.press('Enter')
  await button('Desactivar').click()
  await page.getByRole('region', { name: 'Verificación' }).getByLabel('Contraseña actual').fill(DEMO_PASSWORD)
  await code.fill(computeTotpCode(secret))
  await code.press('Enter')
  await button('Activar').waitFor()

  await page.getByRole('tab', { name: 'Empresa y equipo' }).click()
  await page.getByRole('combobox', { name: 'Empresa' }).click()
  await page.getByRole('option', { name: 'Cruz del Sur Logística' }).click()
  await button('Generar link de invitación').click()
  const link = await page.getByText('/invite/').innerText()
  const account = { name: 'Olga Vera', username: 'olga@demo.test', password: DEMO_PASSWORD }
  // The invited person joins through a direct request, so the administrator's browser keeps its
  // own session. The answer's cookie later identifies the new member.
  const joined = await fetch(link.replace('/invite/', '/api/auth/invite/'), {
    method: 'POST',
    body: JSON.stringify(account),
  })

  // The account was created outside this page, so the page loads again before the test looks for
  // its entry in the team.
  await page.reload()
  await button('Configuración').click()
  await page.getByRole('tab', { name: 'Empresa y equipo' }).click()
  await page.getByRole('group', { name: 'Olga Vera' }).getByText('Permisos').click()
  await button('Contador').click()
  const editor = page.getByRole('region', { name: 'Permisos y datos que ve' })
  await editor.getByRole('button', { name: 'Guardar' }).click()
  await editor.waitFor({ state: 'detached' })

  const olga = await fetch(`${portal.origin}/api/auth/me`, {
    headers: { cookie: joined.headers.get('set-cookie') ?? '' },
  })
  expect(await olga.json()).toMatchObject({
    role: 'member',
    empresas: [{ id: 'logistica' }],
    acceso: { perfil: 'contador', permisos: expect.arrayContaining(['ver_contabilidad']) },
  })
  expect(portal.pageErrors).toEqual([])
})

test("a member's open page follows changes of the permissions", async () => {
  await using portal = await openPortal({ as: 'ventas', path: null })
  const { page, demo } = portal
  // The fake clock must be in place before the page loads, so that the page's timers run on it.
  // That is why the portal opens with no path.
  await page.clock.install()
  await page.goto('/facturacion')
  // Matches amounts such as `$ 1.234,50`.
  const amounts = page.getByRole('main').getByText(/\$\s[\d.]+,\d\d/)
  // `count()` does not wait, so the test first waits for a text that comes with the figures.
  await page.getByText(/% del total/).waitFor()
  expect(await amounts.count()).toBeGreaterThan(0)

  // Changes the user in the demo data directly, then moves the page's clock on by one minute, so
  // that its timers fire at once.
  async function setAccess(access: UserAccess) {
    for (const user of demo.users) if (user.username === 'ventas@demo.test') user.access = access
    await page.clock.fastForward(60_000)
  }
  await setAccess(createAccessForProfile('personalizado', { permisos: ['ver_facturacion', 'editar_datos'] }))
  await page.getByRole('button', { name: 'Nuevo comprobante' }).waitFor()

  await setAccess(createAccessForProfile('lectura'))
  await page.getByText(/Pedile a un administrador/).waitFor()
  // The amounts already on the screen must go too, not only the right to load new ones.
  await expect.poll(() => amounts.count()).toBe(0)
})
