import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

test('a seller enters an opportunity, follows it up, wins it, exports it and archives it', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/oportunidades' })
  const { page } = portal
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const cardIn = (stage: string) =>
    page.getByRole('region', { name: stage, exact: true }).getByRole('button', { name: /^Vasos para el estadio/ })

  await page.getByRole('searchbox', { name: 'Buscar en CRM' }).fill('estadio')
  await page.getByText('0 oportunidades activas', { exact: true }).waitFor()
  await button('Agregar en Propuesta').click()
  await page.getByLabel('Título de la oportunidad').fill('Vasos para el estadio')
  await page.getByLabel('Importe estimado').fill('1.000.000')
  await button('Crear oportunidad').click()
  await page.getByText('$ 600.000,00').waitFor()

  await cardIn('Propuesta').click()
  await page.getByLabel('Resumen', { exact: true }).fill('Llevar muestras')
  await button('Guardar actividad').click()
  await page.getByText('Tarea · Llevar muestras').waitFor()
  await page.getByRole('combobox', { name: 'Etapa' }).click()
  await page.getByRole('option', { name: 'Negociación' }).click()
  await button('Guardar cambios').click()
  await cardIn('Negociación').and(page.locator(':focus')).getByText('80%').waitFor()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await cardIn('Ganada').and(page.locator(':focus')).waitFor()
  await page.getByText('1 ganadas · 100% cierre').waitFor()

  await page.getByRole('tab', { name: 'Tareas y seguimiento' }).click()
  await button('Marcar completada').click()
  await page.getByText('No hay actividades o tareas en esta vista.').waitFor()

  await page.getByRole('tab', { name: 'Oportunidades' }).click()
  const [file] = await Promise.all([page.waitForEvent('download'), button('Exportar CSV').click()])
  expect(await readFile(await file.path(), 'utf8')).toContain('"Ganada";"ARS";"1000000.00";"100"')
  await page.getByRole('row', { name: /Vasos para el estadio/ }).click()
  await button('Archivar').click()
  await page.getByRole('dialog', { name: 'Archivar oportunidad' }).getByRole('button', { name: 'Archivar' }).click()
  await page.getByText('No hay oportunidades para este filtro.').waitFor()
  expect(portal.pageErrors).toEqual([])
})
