/*
 * Tests the computer access pane through the screen, with a fake desktop bridge and a fake server
 * for the user's permissions. `openPane` sets up both, and each test overrides only the bridge
 * calls it cares about. Promises that a test resolves by hand fix the order of responses and
 * announcements, so that states in between can be checked.
 */
import { expect, test, vi } from 'vitest'
import type { ComputerState, DesktopBridge } from '#core/desktopBridge.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ComputerAccess } from './ComputerAccess.tsx'

/**
 * `ON` builds on this state, so the two differ only in the grant and its file.
 */
const OFF: ComputerState = { habilitada: false, ocupada: false, archivos: [], dominios: [], error: null }
const ON: ComputerState = { ...OFF, habilitada: true, archivos: [{ id: 'a', nombre: 'Ventas.xlsx' }] }

/**
 * Without `calls`, no bridge is defined, which is how the pane looks in a browser. The bridge must
 * be in place before rendering, because the hook looks it up while it renders. `calls` is spread
 * last, so it can replace the default `state` and `subscribe`.
 */
async function openPane(calls?: Partial<DesktopBridge['computer']>, permisos = ['automatizar']) {
  const listeners = new Set<(state: ComputerState) => void>()
  function subscribe(listener: (state: ComputerState) => void) {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }
  if (calls) vi.stubGlobal('brivokDesktop', { computer: { state: async () => OFF, subscribe, ...calls } })
  fakeServer({ 'GET /api/auth/me': { username: 'ana', acceso: { permisos } } })
  const screen = await renderScreen(<ComputerAccess />)
  // Plays the part of the desktop program that reports a change to its subscribers.
  function announce(state: ComputerState) {
    for (const listener of listeners) listener(state)
  }
  return { screen, announce, listeners, sites: screen.getByLabelText('Sitios habilitados') }
}

test('a user sees an error, then grants access to sites and files, follows the work and revokes the access', async () => {
  // Kept pending so that the button's "Preparando…" can be seen before the access is granted.
  const granting = Promise.withResolvers<ComputerState>()
  const enable = vi
    .fn()
    .mockRejectedValueOnce(new Error('Elegí hasta veinte sitios.'))
    .mockReturnValue(granting.promise)
  const disable = vi.fn(async () => {})
  const { screen, sites, announce, listeners } = await openPane({ enable, disable })
  // Mixes the accepted separators: space, comma, semicolon and line break. The ones at both ends
  // yield empty strings, which must not be sent as sites.
  const typed = ' a.example, b.example;c.example\nd.example\n'
  await sites.fill(typed)
  await screen.getByRole('button', { name: 'Elegir archivos y habilitar' }).click()
  await expect.element(screen.getByRole('alert')).toHaveTextContent('Elegí hasta veinte sitios.')
  // A failed attempt must leave the focus on the button, so that a keyboard user can try again at
  // once.
  await expect.element(screen.getByRole('button')).toHaveFocus()
  expect(enable).toHaveBeenCalledWith({ dominios: ['a.example', 'b.example', 'c.example', 'd.example'] })

  await screen.getByRole('button').click()
  await expect.element(screen.getByRole('button', { name: 'Preparando…' })).toBeDisabled()
  await expect.element(screen.getByRole('alert')).not.toBeInTheDocument()
  granting.resolve(ON)
  await expect.element(screen.getByRole('listitem')).toHaveTextContent('Ventas.xlsx')
  await expect.element(sites).toBeDisabled()
  announce({ ...ON, ocupada: true })
  await expect.element(screen.getByRole('status')).toHaveTextContent('BRIVOK está trabajando en tu computadora.')

  // After `disable`, the hook reads the state again and gets `OFF` from the default `state`. The
  // form stays mounted throughout, so the typed text is still there, unchanged.
  await screen.getByRole('button', { name: 'Cortar acceso' }).click()
  await expect.element(sites).toBeEnabled()
  await expect.element(sites).toHaveValue(typed)
  expect(disable).toHaveBeenCalledOnce()
  await screen.unmount()
  // Leaving the pane must end the subscription, or the bridge would keep calling a component that
  // is gone.
  expect(listeners.size).toBe(0)
})

test('a late first response does not hide a lost connection', async () => {
  const first = Promise.withResolvers<ComputerState>()
  const { screen, sites, announce } = await openPane({ state: () => first.promise })
  announce({ ...OFF, error: 'Se cortó la conexión.' })
  // The older response says the access is on, but the announced state must win. Otherwise the
  // input would be disabled and the error would vanish.
  first.resolve(ON)
  await sites.fill('a.example')
  await expect.element(screen.getByRole('alert')).toHaveTextContent('Se cortó la conexión.')
})

// The pane shows its own text here, not the message of the rejected promise.
test('a state that fails to load shows an error', async () => {
  const { screen } = await openPane({ state: () => Promise.reject(new Error('Acceso no permitido.')) })
  await expect.element(screen.getByRole('alert')).toHaveTextContent('No pudimos leer el acceso.')
})

test('in a browser, the card points to the desktop program', async () => {
  const { screen } = await openPane()
  await expect.element(screen.getByText(/^Abrí la app de Windows/)).toBeVisible()
  await expect.element(screen.getByRole('button')).not.toBeInTheDocument()
})

// The bridge exists but the permission list is empty, so the form is replaced while the granted
// files stay visible.
test('a user without the permission sees what is granted, but no button', async () => {
  const { screen } = await openPane({ state: async () => ON }, [])
  await expect.element(screen.getByText(/^Pedile a un administrador/)).toBeVisible()
  await expect.element(screen.getByRole('listitem')).toHaveTextContent('Ventas.xlsx')
  await expect.element(screen.getByRole('button')).not.toBeInTheDocument()
})
