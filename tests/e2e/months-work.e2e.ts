import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal } from '#tests/support/portal.ts'

const INVOICED = { typed: '149.374,50', cents: 149_374_50, netCents: 123_450_00 }

const centsIn = (text: string) => Number(/\$\s([\d.]+,\d\d)/.exec(text)?.[1]?.replace(/\D/g, ''))

// Use only the menu to change screens, since a reload would hide an outdated figure in the cache.
test('an invoice is issued, mailed, paid, posted and reconciled, and has the same amount on every screen', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/s/resultado', today: '2026-06-18' })
  const { page, demo } = portal
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
  const field = (name: string) => page.getByLabel(name, { exact: true })
  const openTab = (name: string) => page.getByRole('tab', { name, exact: true }).click()
  const open = (name: string) => page.getByRole('navigation').getByRole('link', { name, exact: true }).click()
  async function choose(name: string, option: string) {
    await page.getByRole('combobox', { name }).click()
    await page.getByRole('option', { name: option }).click()
  }
  const result = async () => centsIn(await page.getByRole('row', { name: /^Resultado operativo/ }).innerText())
  const balance = async () => centsIn(await page.getByText('Saldo disponible').locator('../..').innerText())

  // Fetch the bank's movements first, so that older ones, such as a check that is due today, do not change the figures
  // later.
  await portal.context.request.post('/api/jobs', { data: { platform: 'Galicia' } })
  await press('Este mes')
  await page.getByText('Período: 01/06/2026 – 18/06/2026').waitFor()
  const resultBefore = await result()
  expect(resultBefore).toBeGreaterThan(0)

  await open('Facturación')
  await press('Nuevo comprobante')
  await choose('Elegir cliente', 'Agro Pampa Sur')
  await field('Descripción').fill('Resmas A4')
  await field('Cantidad').fill('10')
  await field('Precio unitario').fill('12.345')
  await choose('Alícuota de IVA', '21')
  await press('Guardar y revisar')
  await press('Emitir en ARCA')
  await press('Confirmar emisión')
  await page.getByText(/CAE \d{14} · vto/).waitFor()

  await openTab('Correo')
  await press('Enviar PDF por correo')
  await press('Enviar por correo')
  await expect.poll(() => mailboxOf(demo, demo).map(({ to }) => to)).toContain('pagos@agropampasur.example')

  const otherTab = await portal.context.newPage()
  await otherTab.goto('/s/cobranzas?vista=Cuentas%20corrientes')
  const collected = async () => centsIn(await otherTab.getByText('Cobrado acumulado').locator('../..').innerText())
  const collectedBefore = await collected()
  await page.bringToFront()

  await openTab('Cobros')
  await press('Registrar cobro')
  await field('Importe cobrado').fill(INVOICED.typed)
  await field('Referencia del cobro').fill('Op. 4471')
  await press('Guardar cobro')
  await field('Importe cobrado').waitFor({ state: 'hidden' })
  await expect.poll(async () => centsIn(await field('Saldo pendiente').innerText())).toBe(0)
  await expect.poll(collected).toBe(collectedBefore + INVOICED.cents)
  await otherTab.close()

  await open('Bancos')
  const balanceBefore = await balance()
  expect(balanceBefore).toBeGreaterThan(0)
  await page.getByRole('combobox', { name: /Preguntá/ }).fill('Actualizá los datos de Galicia')
  await press('Enviar')
  await expect.poll(balance).toBe(balanceBefore + INVOICED.cents)

  await open('Libros')
  await openTab('Automáticos')
  await press('Contabilizar período')
  await page.getByText(/^Contabilización lista: [1-9]/).waitFor()

  await open('Conciliación bancaria')
  await page.getByRole('button', { name: 'Confirmar cruces' }).first().click()
  await press('Revisar cruces')
  const matches = page.getByRole('dialog', { name: 'Conciliaciones' })
  const match = matches.getByRole('listitem').filter({ hasText: INVOICED.typed })
  await match.getByRole('button', { name: 'Confirmar coincidencia' }).click()
  await press('Confirmar')
  await match.getByRole('button', { name: 'Desconciliar', disabled: false }).waitFor()
  expect(await match.innerText()).toMatch(/Agro Pampa Sur.*Banco\s+\$\s149\.374,50\s+Contable\s+\$\s149\.374,50/s)
  await matches.getByRole('button', { name: 'Cerrar', exact: true }).first().click()

  await open('Resultado')
  await expect.poll(result).toBe(resultBefore + INVOICED.netCents)
  expect(portal.pageErrors).toEqual([])
})
