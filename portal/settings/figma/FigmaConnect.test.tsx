import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { FigmaConnect } from './FigmaConnect.tsx'

const ME = { username: 'ana', org: 'Sur', role: 'member' }
const connect = () => page.getByRole('button', { name: 'Conectar mi cuenta' }).click()

async function showCard(state: object, more = {}) {
  const requests = fakeServer({ 'GET /api/auth/me': ME, 'GET /api/figma': () => state, ...more })
  await renderScreen(<FigmaConnect />)
  return requests
}

test('the desktop program opens the browser and polls for the result', async () => {
  const state = { available: true, connected: false, account: 'Ana Paz' }
  vi.stubGlobal('brivokDesktop', { connectFigma: async () => {} })
  await showCard(state)
  await connect()
  await expect.element(page.getByText('Terminá la autorización en tu navegador.')).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'Conectar mi cuenta' })).toBeEnabled()
  state.connected = true
  await expect.element(page.getByText('Ana Paz')).toBeVisible()
  await expect.element(page.getByText('Terminá la autorización en tu navegador.')).not.toBeInTheDocument()
})

test('waiting ends ten minutes after the latest attempt', async () => {
  vi.stubGlobal('brivokDesktop', { connectFigma: async () => {} })
  await showCard({ available: true, connected: false })
  const button = page.getByRole('button', { name: 'Conectar mi cuenta' })
  const notice = page.getByText('Terminá la autorización en tu navegador.')
  await expect.element(button).toBeEnabled()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  for (const _attempt of [1, 2]) {
    await connect()
    await expect.element(notice).toBeVisible()
    await expect.element(button).toBeEnabled()
    await vi.advanceTimersByTimeAsync(9 * 60_000)
  }
  await button.hover()
  await expect.element(notice).toBeVisible()
  await vi.advanceTimersByTimeAsync(60_000)
  await expect.element(notice).not.toBeInTheDocument()
})

test.for([
  ['an old desktop program', {}, 'Actualizá BRIVOK para conectar Figma desde la app.'],
  ['a browser that receives an unsafe URL', undefined, 'su dirección no es segura'],
] as const)('%s does not open Figma and shows the reason', async ([, bridge, reason]) => {
  vi.stubGlobal('brivokDesktop', bridge)
  await showCard({ available: true, connected: false }, { 'POST /api/figma/start': { url: 'javascript:void 0' } })
  await connect()
  await expect.element(page.getByRole('alert').getByText(reason, { exact: false })).toBeVisible()
})

test('adding a design, removing it and disconnecting count as done if only the response failed', async () => {
  const state = { available: true, connected: true, account: 'Ana Paz', designs: [] as object[] }
  const loseResponse = (work: () => unknown) => () => {
    work()
    return errorResponse(500)()
  }
  fakeServer({
    'GET /api/auth/me': ME,
    'GET /api/figma': () => state,
    'POST /api/figma/designs': loseResponse(() => state.designs.push({ id: 'd', name: 'Factura', url: '' })),
    'DELETE /api/figma/designs/d': loseResponse(() => state.designs.pop()),
    'DELETE /api/figma': loseResponse(() => Object.assign(state, { connected: false })),
  })
  await renderScreen(
    <>
      <FigmaConnect />
      <ConfirmDialogHost />
    </>,
  )
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const link = page.getByRole('textbox')
  await link.fill('https://www.figma.com/design/a/Factura')
  await button('Agregar diseño').click()
  await expect.element(page.getByText('Factura')).toBeVisible()
  await expect.element(link).toHaveValue('')
  await button('Quitar diseño').click()
  await button('Quitar').click()
  await expect.element(page.getByText('Factura')).not.toBeInTheDocument()
  await button('Desconectar').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Desconectar' }).click()
  await expect.element(button('Conectar mi cuenta')).toBeEnabled()
  expect(page.getByRole('alert').elements()).toEqual([])
})

test('a user who may only view sees the designs, but no button that changes or exports them', async () => {
  const designs = [{ id: 'd', name: 'Factura', url: 'javascript:alert(1)' }]
  await showCard(
    { available: true, connected: true, designs },
    {
      'GET /api/auth/me': { ...ME, acceso: { permisos: ['editar_tablero'] } },
      'GET /api/figma/designs/d': {
        preview: '',
        fonts: [{ family: 'Inter' }, { family: 'Inter' }, {}],
        reference: 'r',
      },
    },
  )
  await page.getByRole('button', { name: /Factura/ }).click()
  await expect.element(page.getByText('Fuentes del diseño: Inter', { exact: true })).toBeVisible()
  expect(page.getByRole('button').elements()).toHaveLength(1)
  expect(page.getByRole('link').elements()).toEqual([])
})
