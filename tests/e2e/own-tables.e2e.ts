import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a manager drags a sales opportunity to the next stage, approves its new amount, imports another and deletes it', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/tablas-propias', height: 1400 })
  const { page } = portal
  const dialog = page.getByRole('dialog')
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const stage = (name: string) => page.getByRole('listitem', { name, exact: true })
  const card = '[data-row=oportunidades-5]'

  await page.getByLabel('Destino', { exact: true }).fill('A medio cargar')
  await page.getByRole('tab', { name: 'Negocios en dólares' }).click()
  await button('Descartar cambios').click()
  await page.locator(card).dragTo(stage('Ganado'))
  await stage('Ganado').locator(card).waitFor()

  await button('Por aprobar').click()
  await button('Aprobar').click()
  await dialog.getByText('No hay nada esperando aprobación.').waitFor()
  await button('Cerrar').click()
  await page.locator(card).click()
  await page.getByRole('tab', { name: 'Historial' }).click()
  await dialog.getByText('Etapa: Propuesta → Ganado').waitFor()
  await dialog.getByText('Mariana Ríos · aprobado').waitFor()
  await button('Cancelar').click()

  await button('Importar Excel').click()
  const buffer = Buffer.from('Nombre;Etapa\nVasos para el estadio;propuesta\nBolsas;Soñando\n')
  await dialog.locator('input[type=file]').setInputFiles({ name: 'negocios.csv', mimeType: 'text/csv', buffer })
  await dialog.getByText('"Soñando" no es un valor válido para Etapa.').waitFor()
  await button('Importar 1 fila').click()
  await dialog.getByText('Importamos 1 fila · 1 con problemas').waitFor()
  await button('Cerrar').last().click()
  await stage('Propuesta').getByText('Vasos para el estadio').waitFor()

  await page.getByRole('searchbox', { name: 'Buscar en la tabla' }).fill('estadio')
  await page.getByText('Mostrando 1 de 1 fila').waitFor()
  await page.getByRole('cell', { name: 'Vasos para el estadio' }).click()
  await button('Dar de baja').click()
  await page.getByText('Ninguna fila coincide con la búsqueda.').waitFor()
  await stage('Propuesta').getByText('Vasos para el estadio').waitFor({ state: 'detached' })
  expect(portal.pageErrors).toEqual([])
})
