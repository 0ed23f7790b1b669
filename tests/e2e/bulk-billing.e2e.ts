import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('an imported list becomes drafts, and a billing cycle issues them in one step', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/facturacion', today: '2026-06-15' })
  const { page } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const field = (name: string) => page.getByLabel(name, { exact: true })
  async function choose(name: string, option: string) {
    await page.getByRole('combobox', { name }).click()
    await page.getByRole('option', { name: option }).click()
  }
  // Moves the page's clock forward until the text is visible, instead of waiting for the next poll.
  const pollUntilVisible = (text: string) =>
    expect
      .poll(() => page.clock.fastForward(5000).then(() => page.getByText(text, { exact: true }).count()), {
        interval: 1000,
      })
      .toBeGreaterThan(0)

  await button('Importar').click()
  await field('Nombre del lote').fill('Fletes de junio')
  await choose('Archivo', 'fletes-del-mes.xlsx')
  await choose('Formato de lectura', 'Planilla de fletes')
  await button('Preparar vista previa').click()
  await button('Cargar clientes y borradores').click()
  await page.getByText('Vamos a preparar 8 comprobantes').waitFor()
  await button('Confirmar carga').click()
  await pollUntilVisible('Carga terminada')

  await page.getByRole('tab', { name: 'Ciclos' }).click()
  await field('Nombre').fill('Junio')
  for (const name of ['Fecha desde', 'Fecha hasta']) await field(name).fill('15/06/2026')
  await button('Preparar ciclo').click()
  await pollUntilVisible('Para autorizar')
  await button('Autorizar 8 comprobantes').click()
  await button('Autorizar emisión').click()
  await button('Acta de cierre').click()
  await pollUntilVisible('Total 9 = Emitidos 8 + Rechazados 0 + Pendientes 0 + Descartados 0 + Sin encolar 1')

  const exceptionsUrl = await page.getByRole('link', { name: 'Exportar excepciones (CSV)' }).getAttribute('href')
  expect(await (await page.request.get(String(exceptionsUrl))).text()).toContain(
    'Falta el precio o el IVA de un concepto.',
  )
  await page.getByRole('row', { name: 'Emitido' }).first().getByRole('button').click()
  await page.getByText(/CAE \d{14} · vto/).waitFor()
  expect(portal.pageErrors).toEqual([])
})
