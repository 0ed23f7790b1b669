import type { Locator } from 'playwright'
import { expect, test } from 'vitest'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

const TELEPHONE = { width: 390, height: 844, browser: { hasTouch: true, isMobile: true } }

test('on a phone a check is matched by touch, and the panel of the selection covers no selected row', async () => {
  await using portal = await openPortal({
    ...TELEPHONE,
    as: 'admin',
    today: '2026-06-18',
    path: '/s/conciliacion-bancaria',
  })
  const { page } = portal
  const tap = (name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).first().tap()

  await tap('Confirmar cruces')
  await tap(/^Pendientes/)
  await page.getByRole('searchbox', { name: /Buscar movimientos/ }).fill('937.205,50')
  await page.getByText('2 cargados · 2 encontrados').waitFor()
  const rows = page.locator('[aria-busy=false] > .worktable tbody tr')
  await rows.first().getByRole('checkbox').tap()
  const panel = page.getByRole('region', { name: 'Selección de movimientos' })
  const gapAbovePanel = async () => {
    const [row, cover] = [await rows.last().boundingBox(), await panel.boundingBox()]
    return (cover?.y ?? 0) - (row?.y ?? 0) - (row?.height ?? 0)
  }
  await expect.poll(gapAbovePanel).toBeGreaterThanOrEqual(-1)
  await rows.last().getByRole('checkbox').tap()
  await panel.getByText('2 seleccionados').waitFor()
  await tap('Conciliar selección')
  await tap('Marcar como conciliados')
  await page.getByText('Guardamos los cambios').waitFor()
  expect(portal.pageErrors).toEqual([])
})

test('in the menu "…" every action has its name beside its icon, and Escape closes one layer at a time', async () => {
  await using portal = await openPortal({ ...TELEPHONE, as: 'admin', today: '2026-06-18', path: '/s/saldos' })
  const { page } = portal
  await page.getByRole('button', { name: 'Más acciones' }).tap()
  const settings = page.getByRole('button', { name: 'Configuración' })
  const caption = await settings.evaluate((button) => {
    const { content, position } = getComputedStyle(button, '::after')
    return { content, position }
  })
  expect(caption).toEqual({ content: '"Configuración"', position: 'static' })

  const options = page.getByRole('button', { name: 'Opciones de la sección' })
  await options.press('Enter')
  await page.getByRole('menuitem').first().waitFor()
  await page.keyboard.press('Escape')
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'))
  await expect.poll(focused).toBe('Opciones de la sección')
  await page.keyboard.press('Escape')
  await expect.poll(focused).toBe('Más acciones')

  // The menu entry closes the panel that contains the menu's button.
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: /^Exportar: / }).press('Enter')
  await page.getByRole('menuitem', { name: 'Enviarme' }).press('Enter')
  await page.getByRole('dialog').waitFor()
  await page.keyboard.press('Escape')
  await expect.poll(focused).toBe('Más acciones')
})

test("above the on-screen keyboard the focused input and its dialog's buttons stay visible", async () => {
  await using portal = await openPortal({ ...TELEPHONE, as: 'admin', today: '2026-06-18', path: '/stock' })
  const { page } = portal
  const openKeyboard = () => page.setViewportSize({ width: TELEPHONE.width, height: 450 })
  const bottomOf = async (target: Locator) => {
    const box = await target.boundingBox()
    return (box?.y ?? Number.NaN) + (box?.height ?? 0)
  }

  await page.getByRole('button', { name: 'Nuevo producto' }).tap()
  const barcode = page.getByLabel('Código de barras')
  await barcode.tap()
  await openKeyboard()
  const assistant = page.getByPlaceholder(/^Preguntá/)
  await expect.poll(async () => (await bottomOf(barcode)) < ((await assistant.boundingBox())?.y ?? 0)).toBe(true)

  await page.setViewportSize(TELEPHONE)
  await page.goto('/s/oportunidades')
  await page.getByRole('button', { name: 'Nueva oportunidad' }).tap()
  const channel = page.getByLabel('Origen / Canal')
  const create = page.getByRole('button', { name: 'Crear oportunidad' })
  await channel.tap()
  await openKeyboard()
  await expect.poll(() => bottomOf(create)).toBeLessThan(450)
  await expect.poll(async () => (await bottomOf(channel)) <= ((await create.boundingBox())?.y ?? 0)).toBe(true)
})

test('the only match of a search in a list is visible above the on-screen keyboard', async () => {
  await using portal = await openPortal({ ...TELEPHONE, as: 'admin', path: '/stock' })
  const { page } = portal
  await page.getByRole('tab', { name: 'Movimientos' }).tap()
  await page.getByRole('button', { name: 'Registrar movimiento' }).tap()
  const product = page.getByRole('combobox', { name: 'Producto' }).first()
  await product.evaluate((field) => field.scrollIntoView({ block: 'end' }))
  await product.press('Enter')
  const search = page.getByRole('searchbox', { name: 'Buscar' })
  await search.and(page.locator(':focus')).waitFor()
  await page.setViewportSize({ width: TELEPHONE.width, height: 450 })
  await search.pressSequentially('LIM-102')
  await expect.poll(() => page.getByRole('option').count()).toBe(1)
  const option = await page.getByRole('option').boundingBox()
  expect((option?.y ?? Number.NaN) + (option?.height ?? 0)).toBeLessThan(450)
})

test.each([
  [
    'the keyboard of a phone in landscape format',
    { ...TELEPHONE, width: TELEPHONE.height, height: TELEPHONE.width },
    200,
  ],
  ['the keyboard of a small phone', { ...TELEPHONE, width: 360, height: 560 }, 270],
  ['a zoom of 400 %', { width: 320, height: 256 }, 256],
  ["a window in a quarter of a small laptop's screen", { width: 683, height: 250 }, 250],
])('%s leaves the input visible', async (_, screen, height) => {
  await using portal = await openPortal({ ...screen, as: 'admin', path: '/stock' })
  const { page } = portal
  await page.getByRole('button', { name: 'Nuevo producto' }).click()
  const barcode = page.getByLabel('Código de barras')
  await barcode.focus()
  await page.setViewportSize({ width: screen.width, height })
  const isOnTop = (field: Element) => {
    const { x, y, width, height } = field.getBoundingClientRect()
    return document.elementFromPoint(x + width / 2, y + height / 2) === field
  }
  await expect.poll(() => barcode.evaluate(isOnTop)).toBe(true)
})

test('after the menu was opened and closed, the first message of a chat does not focus the menu button', async () => {
  await using portal = await openPortal({ ...TELEPHONE, as: 'admin' })
  const { page } = portal
  const menu = page.getByRole('button', { name: 'Abrir menú' })
  const focused = page.locator(':focus')
  await menu.tap()
  await page.getByRole('dialog').getByRole('button', { name: 'Cerrar' }).tap()
  await menu.and(focused).waitFor()
  await page.getByRole('combobox', { name: 'Mensaje' }).fill('hola')
  await page.getByRole('button', { name: 'Enviar' }).tap()
  await page.getByText('Hola, Mariana.').waitFor()
  expect(await menu.and(focused).count()).toBe(0)
})

test('on a phone, Enter begins a new line, and the button that sends stays above the on-screen keyboard', async () => {
  await using portal = await openPortal({ ...TELEPHONE, as: 'admin' })
  const { field, button } = createChatDriver(portal.page)
  await field.focus()
  await portal.page.setViewportSize({ width: TELEPHONE.width, height: 390 })
  const order = 'uno\ndos\ntres\ncuatro\ncinco\nseis\nsiete\nocho'
  await field.pressSequentially(order)
  await expect.poll(() => field.inputValue()).toBe(order)
  const bounds = await button('Enviar').boundingBox()
  expect((bounds?.y ?? Number.NaN) + (bounds?.height ?? 0)).toBeLessThan(390)
})

test('the keyboard of a tablet does not collapse a long answer', async () => {
  const screen = { width: 1280, height: 800 }
  await using portal = await openPortal({ ...TELEPHONE, ...screen, as: 'admin' })
  const { page, context } = portal
  const { send, waitForText, button, field } = createChatDriver(page)
  await send('demo: larga')
  await waitForText('Repaso 9')
  await page.reload()
  await waitForText('Repaso 9')
  const devtools = await context.newCDPSession(page)
  const metrics = { deviceScaleFactor: 1, mobile: true, screenWidth: screen.width, screenHeight: screen.height }
  await devtools.send('Emulation.setDeviceMetricsOverride', { ...metrics, width: screen.width, height: 420 })
  await expect.poll(async () => (await field.boundingBox())?.y).toBeLessThan(420)
  expect(await button('Leer respuesta completa').count()).toBe(0)
})
