import type { Page } from 'playwright'
import { expect, test } from 'vitest'
import { CONNECTORS } from '#core/connectors/catalog.ts'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { openDesktop } from '../support/desktop.ts'
import { openPortal } from '../support/portal.ts'

const buttonFinder = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true })

test('after the sign-in a link opens the bank, whose data are fetched once its sites are confirmed', async () => {
  await using portal = await openPortal({ path: '/conectar/galicia' })
  const { page, context } = portal
  const button = buttonFinder(page)
  await page.waitForURL('**/login*')
  await page.evaluate(() => localStorage.setItem('brivok.bienvenida.v2.contador@demo.test', '1'))
  await page.locator('input[autocomplete=username]').fill('contador@demo.test')
  await page.locator('input[type=password]').fill(DEMO_PASSWORD)
  await page.keyboard.press('Enter')

  await page.getByRole('heading', { name: 'Banco Galicia' }).waitFor()
  await page.getByRole('textbox', { name: 'Usuario' }).fill('consulta')
  await page.getByLabel('Clave').fill('secreta')
  await context.request.post('/__demo/faults', { data: { path: '/accounts$', delayMs: 500 } })
  await button('Guardar conexión').click()
  await button('Cuenta principal').waitFor()
  await expect.poll(async () => (await button('Son correctos').boundingBox())?.y).toBeLessThan(830)
  await page.getByText('Tus datos están guardados de forma segura.').waitFor()
  await page.getByRole('tab', { name: 'Traer ahora' }).click()
  await button('Traer datos ahora').click()
  await page.getByText('Antes confirmá los sitios').waitFor()

  await page.getByRole('tab', { name: 'Conexión' }).click()
  await page.getByLabel('Otro sitio').fill('no es un sitio')
  await page.keyboard.press('Enter')
  const refusal = page.getByText('Escribí solo el nombre del sitio')
  await expect.poll(async () => (await refusal.boundingBox())?.y).toBeLessThan(830)
  // Otherwise the page would ask about the unsaved text before it opens the next tab.
  await page.getByLabel('Otro sitio').fill('')
  await button('Son correctos').click()
  await button('Son correctos').waitFor({ state: 'detached' })
  await page.getByRole('tab', { name: 'Traer ahora' }).click()
  await button('Traer datos ahora').click()
  await page.getByRole('tabpanel').getByText('Completado').waitFor()

  await button('Conexiones').last().click()
  await expect.poll(() => page.locator(':focus').getAttribute('aria-label')).toBe('Modificar conexión Banco Galicia')

  const offered: Array<{ platform: string }> = await (await context.request.get('/api/platforms')).json()
  const linked = CONNECTORS.flatMap(({ target }) => (target?.kind === 'settings' && target.worker) || [])
  expect(offered.map(({ platform }) => platform)).toEqual(expect.arrayContaining(linked))
  expect(portal.pageErrors).toEqual([])
})

test('a long list of sites is shown from its beginning, so that a strange one is not confirmed out of sight', async () => {
  await using portal = await openPortal({ as: 'admin' })
  const { page, context } = portal
  const sitios = ['ajeno.example', ...Array.from({ length: 40 }, (_, index) => `empresas${index}.galicia.example`)]
  await context.request.put('/api/connections/Galicia/sites', { data: { sitios } })
  await page.goto('/conectar/galicia')
  await buttonFinder(page)('Son correctos').waitFor()
  await expect
    .poll(async () => (await page.getByText('ajeno.example').boundingBox())?.y)
    .toSatisfy((y) => y > 0 && y < 830)
})

test('a mailbox and Figma are authorized on their consent pages, and the portal then shows the result', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/conectar/outlook' })
  const { page } = portal
  const button = buttonFinder(page)
  expect(await page.getByLabel('Buscar una conexión').inputValue()).toBe('Outlook')
  await button('Conectar Outlook').click()
  await button('Cancelar').click()
  await page.getByText('cancelaste el permiso').waitFor()
  await button('Conectar Outlook').click()
  await button('Permitir').click()
  await button('Desconectar admin@demo.test').waitFor()
  const notice = page.getByText('Listo, tu correo quedó conectado.')
  await expect.poll(async () => (await notice.boundingBox())?.y).toBeLessThan(800)
  await button('Modificar conexión ARCA').click()
  await page.getByRole('heading', { name: 'ARCA' }).waitFor()
  await button('Conexiones').last().click()
  await notice.waitFor()
  expect((await button('Modificar conexión ARCA').boundingBox())?.y, 'the notice is shown once').toBeGreaterThan(0)

  await button('Conectar mi cuenta').click()
  await button('Permitir').click()
  await page.getByRole('heading', { name: 'Figma está conectado' }).waitFor()
  await page.goto('/conectar/figma')
  await page.getByLabel('Elegí el diseño').fill('https://www.figma.com/design/abc/Factura-nueva')
  await button('Agregar diseño').click()
  await button(/^Factura nueva/).click()
  const [download] = await Promise.all([page.waitForEvent('download'), button('PDF').click()])
  expect(download.suggestedFilename()).toBe('Factura nueva.pdf')
})

test('in the desktop program the consent page opens in the same window and returns to the portal', async () => {
  await using program = await openDesktop({ as: 'admin' })
  const button = buttonFinder(program.page)
  await program.contents.loadURL('brivok://app/conectar/outlook')
  await button('Conectar Outlook').click()
  await button('Permitir').click()
  await button('Desconectar admin@demo.test').waitFor()
  expect(program.desktop.system.openedAddresses).toEqual([])
})
