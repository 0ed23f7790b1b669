/*
 * Runs two pages at the size of a telephone with touch input. The first test selects bank
 * movements and checks that the floating panel leaves the last row free before it reconciles them.
 * The second reads a generated caption from the computed style. Both spread `TELEPHONE` into the
 * options of the portal.
 */
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

const TELEPHONE = { width: 390, height: 844, browser: { hasTouch: true, isMobile: true } }

test('with a finger on a telephone a check is matched, and the panel of the selection covers no row in work', async () => {
  await using portal = await openPortal({
    ...TELEPHONE,
    as: 'admin',
    today: '2026-06-18',
    path: '/s/conciliacion-bancaria',
  })
  const { page } = portal
  // `tap` needs the `hasTouch` option. The filter skips buttons that the narrow layout hides.
  const tap = (name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).first().tap()

  await tap('Confirmar cruces')
  await tap(/^Pendientes/)
  await page.getByRole('searchbox', { name: /Buscar movimientos/ }).fill('937.205,50')
  await page.getByText('2 cargados · 2 encontrados').waitFor()
  // Rows count only while their container is not busy, so rows of the previous search are not
  // tapped.
  const rows = page.locator('[aria-busy=false] > .worktable tbody tr')
  await rows.first().getByRole('checkbox').tap()
  const panel = page.getByRole('region', { name: 'Selección de movimientos' })
  // Measures the pixels between the bottom of the last row and the top of the panel. A row at 600
  // with a height of 44 and a panel at 650 give 6; a negative result means that they overlap.
  const gap = async () => {
    const [row, cover] = [await rows.last().boundingBox(), await panel.boundingBox()]
    return (cover?.y ?? 0) - (row?.y ?? 0) - (row?.height ?? 0)
  }
  // Polling gives the layout time to settle after the panel appears. An overlap of up to one pixel
  // is accepted.
  await expect.poll(gap).toBeGreaterThanOrEqual(-1)
  await rows.last().getByRole('checkbox').tap()
  await panel.getByText('2 seleccionados').waitFor()
  await tap('Conciliar selección')
  await tap('Marcar como conciliados')
  await page.getByText('Guardamos los cambios').waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('behind "…" a telephone writes the name of every action beside its icon', async () => {
  await using portal = await openPortal({ ...TELEPHONE, as: 'admin', today: '2026-06-18', path: '/stock' })
  const { page } = portal
  await page.getByRole('button', { name: 'Más acciones' }).tap()
  const settings = page.getByRole('button', { name: 'Configuración' })
  // A locator cannot reach a pseudo-element, so its style is read inside the page.
  const caption = await settings.evaluate((button) => {
    const { content, position } = getComputedStyle(button, '::after')
    return { content, position }
  })
  // The computed content is a CSS string, hence the inner quotes. A static position means that the
  // caption takes its place in the flow instead of floating.
  expect(caption).toEqual({ content: '"Configuración"', position: 'static' })
})
