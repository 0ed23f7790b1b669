/*
 * Checks the AI cards through the whole account pane, with the fake server in place of the real
 * one. The first test controls both the arrival of the list and the timers, to cover the baseline,
 * the announcement and the timeout of the polling. The others cover what a member may see, how a
 * refused disconnection is reported, and where the editor links lead.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { errorResponse } from '#tests/support/fakeServer.ts'
import { ANA, openAccountPane } from '../account.fixture.tsx'

/**
 * The id equals the name, so a test can write the path for an app directly: `Vieja` is deleted at
 * `/api/conectores/apps/Vieja`.
 */
const app = (nombre: string) => ({ id: nombre, nombre, permisos: ['read'], conectada: '2025-01-05T12:00:00Z' })
const openApps = (responses: Parameters<typeof openAccountPane>[0]) => openAccountPane(responses, 'Integraciones IA')

test('only apps connected after the list arrived are announced, and waiting ends after five minutes', async () => {
  // Holds back the first list, so that the button can be clicked before any app is known.
  const arrival = Promise.withResolvers<void>()
  // The handler returns this same array for each request, so an app pushed later appears in the
  // next poll.
  const apps = [app('Vieja')]
  const { screen, button } = await openApps({
    'GET /api/conectores/apps': () => arrival.promise.then(() => ({ apps })),
  })
  // Only the timers are faked, and only once the pane is open. `shouldAdvanceTime` keeps them
  // moving with real time, so code that waits on a timer doesn't hang.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  await button('Ya lo agregué').click()
  arrival.resolve()
  // `Vieja` must be on screen before `Nueva` is added. Otherwise both could arrive in the first
  // list, and neither would count as new.
  await expect.element(button('Desconectar Vieja')).toBeVisible()
  await expect.element(screen.getByText(/Esperando que te conectes/)).toBeVisible()
  apps.push(app('Nueva'))
  // Matches the polling interval of 3000 ms, so the next request falls due at once.
  vi.advanceTimersByTime(3000)
  await expect.element(screen.getByText(/quedó conectado a Nueva/)).toBeVisible()

  // The second wait starts with both apps already known, so nothing is announced and only the time
  // limit can end it.
  await button('Ya lo agregué').click()
  await expect.element(button('Ya lo agregué')).toBeDisabled()
  vi.advanceTimersByTime(300_000)
  await expect.element(button('Ya lo agregué')).toBeEnabled()
  await expect.element(screen.getByText(/quedó conectado/)).not.toBeInTheDocument()
})

test('a member sees neither the team tab nor the usage log, and an app that cannot be disconnected shows why', async () => {
  const { screen, button, requests } = await openApps({
    'GET /api/auth/me': { ...ANA, role: 'member' },
    'GET /api/conectores/apps': { apps: [app('Vieja')] },
    'DELETE /api/conectores/apps/Vieja': errorResponse(409, 'Sigue conectada.'),
  })
  await button('Desconectar Vieja').click()
  // The first click opens the dialog, and this one confirms it.
  await button('Desconectar').click()
  await expect.element(screen.getByRole('alert')).toHaveTextContent('Sigue conectada.')
  await expect.element(screen.getByRole('tab', { name: /Empresa/ })).not.toBeInTheDocument()
  // Looks at the requests and not just at the screen, which shows that the log is not even asked
  // for.
  expect(requests.map(({ path }) => path)).not.toContain('/api/conectores/auditoria')
})

// An undefined bridge stands for a plain browser, and an empty object is enough to count as the
// desktop program.
test.each([
  [undefined, /^vscode:mcp\/install\?%7B%22name%22%3A%22brivok/],
  [{}, /^http.*\/conectores\/chatgpt-claude\/#dev$/],
])('with the desktop bridge %j, the link for an editor opens %s', async (bridge, url) => {
  vi.stubGlobal('brivokDesktop', bridge)
  const { screen } = await openApps({})
  await screen.getByRole('tab', { name: /Cursor/ }).click()
  await expect
    .element(screen.getByRole('link', { name: 'Agregar a VS Code' }))
    .toHaveAttribute('href', expect.stringMatching(url))
})
