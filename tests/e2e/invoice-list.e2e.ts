import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { mailboxOf } from '#demo/mailbox.ts'
import { openPortal, type Portal } from '#tests/support/portal.ts'

async function downloadExport({ page }: Portal, button: string) {
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: button }).click()])
  return { name: file.suggestedFilename(), lines: (await readFile(await file.path(), 'utf8')).split('\r\n') }
}

async function countVouchers({ page }: Portal) {
  const footer = await page.getByText(/^Mostrando \d+ de/).textContent()
  return Number(footer?.split(' de ')[1]?.replace(/\D/g, ''))
}

test('a bookkeeper exports every voucher, mails an invoice, creates its credit note, and looks up vouchers at ARCA', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/facturacion', today: '2026-06-15' })
  const { page, demo } = portal
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const all = await downloadExport(portal, 'Exportar esta vista a CSV')
  expect(all.name).toBe('comprobantes.csv')
  expect(all.lines).toHaveLength(1 + (await countVouchers(portal)))
  expect(all.lines.at(-1)).toMatch(
    /^"\d\d\/\d\d\/2024";"Factura [AB]";"\d{5}-\d{8}";"[^"]+";"(ARS|USD)";"\d+,\d\d";"Emitido";"\d{14}"$/,
  )

  const mailed = page.getByRole('row', { name: /Factura A .*@.* Emitido/ }).first()
  const number = String(await mailed.getByText(/^\d{5}-\d{8}$/).textContent())
  await page.getByRole('main').getByRole('searchbox').fill(number)
  await page.getByText('Mostrando 1 de 1 comprobantes').waitFor()
  const pdf = await page.request.get(String(await mailed.getByRole('link').getAttribute('href')))
  expect(await pdf.text()).toContain(Buffer.from(number).toString('hex'))

  await mailed.getByRole('checkbox').check()
  await button('Revisar destinatarios').click()
  await button('Confirmar envíos').click()
  await expect.poll(() => mailboxOf(demo, demo)[0]?.subject).toContain(number)
  await page.getByText('Estamos enviando 1 comprobante').waitFor()

  await mailed.getByRole('checkbox').check()
  await button('Notas de crédito').click()
  await page.keyboard.type('Mercadería devuelta\n')
  await page.getByText('Preparamos 1 borrador').waitFor()
  await button('Limpiar búsqueda').click()
  await button(/^Borradores/).click()
  await page.getByRole('row', { name: /Nota de crédito A Sin emitir/ }).waitFor()

  await button('Más herramientas de facturación').click()
  await page.getByRole('menuitemradio', { name: 'En ARCA' }).click()
  await page.getByRole('tab', { name: 'Recibidos' }).click()
  await page.getByRole('columnheader', { name: 'Proveedor' }).waitFor()
  const received = await downloadExport(portal, 'Exportar CSV')
  expect(received.name).toBe('arca-recibidos.csv')
  expect(received.lines).toHaveLength(1 + (await countVouchers(portal)))

  const first = page.getByRole('row').nth(1)
  await first.press('Enter')
  await page.getByRole('dialog').getByText('Información de ARCA (Mis Comprobantes)').waitFor()
  await page.keyboard.press('Escape')
  await first.and(page.locator(':focus')).waitFor()
  expect(portal.pageErrors).toEqual([])
})
