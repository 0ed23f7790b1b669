import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { createStore } from '#base/store.ts'
import { NOVEDADES } from '#release-notes/novedades.ts'
import type { UpdateState } from '../desktopBridge.ts'
import { UpdatePanel } from './UpdatePanel.tsx'

const IDLE: UpdateState = { phase: 'idle', progress: 0, notice: null, afterUpdate: false }
const card = page.getByRole('region', { name: 'Actualizaciones' })
const button = (name: string) => page.getByRole('button', { name, exact: true }).last()

async function showUpdater(first: Partial<UpdateState>, loaded: Promise<unknown> = Promise.resolve()) {
  const state = createStore({ ...IDLE, ...first })
  const push = (change: Partial<UpdateState>) => state.update((current) => ({ ...current, ...change }))
  const updates = {
    state: () => loaded.then(() => ({ ...IDLE, ...first })),
    subscribe: (hear: (state: UpdateState) => void) => state.subscribe(() => hear(state.get())),
    check: vi.fn(async () => {}),
    install: vi.fn(async () => {}),
    dismiss: async () => push({ notice: null }),
    acknowledge: async () => push({ afterUpdate: false }),
  }
  vi.stubGlobal('brivokDesktop', { updates })
  await render(<UpdatePanel>portal</UpdatePanel>)
  return { push, ...updates }
}

test('a download can be minimized, is shown again when it is ready, and a failed restart can be repeated', async () => {
  const updater = await showUpdater({ phase: 'downloading', progress: 41.6 })
  await expect.element(card.getByRole('status')).toMatchTextContent('Descargando mejoras 42%')
  await button('Cerrar').click()
  await expect.element(button('Descargando mejoras 42%')).toBeVisible()

  updater.push({ phase: 'ready' })
  updater.install.mockRejectedValueOnce(new Error('busy'))
  await button('Reiniciar').click()
  await expect.element(card.getByRole('alert')).toMatchTextContent('No pudimos completar este paso.')
  await button('Reiniciar').click()
  expect(updater.install).toHaveBeenCalledTimes(2)

  updater.push({ phase: 'installing' })
  await expect.element(card).toMatchTextContent('Reiniciando BRIVOK')
  expect(card.getByRole('button').all()).toEqual([])
})

test('only a check that the user asked for shows its outcome', async () => {
  const updater = await showUpdater({ phase: 'error', notice: 'error' })
  await button('Reintentar').click()
  expect(updater.check).toHaveBeenCalledOnce()
  updater.push({ phase: 'idle', notice: 'current' })
  await expect.element(card).toMatchTextContent('Estás al día')
  updater.push({ phase: 'error', notice: null })
  await expect.element(card).not.toBeInTheDocument()
})

test('the first start after an update offers the newest release note until the user confirms it', async () => {
  await showUpdater({ afterUpdate: true })
  await button('Qué cambió').click()
  await expect.element(card).toMatchTextContent(NOVEDADES[0].resumen)
  await button('Listo').click()
  await expect.element(card).not.toBeInTheDocument()
})

test('a late response with the first state does not overwrite a newer state that was pushed', async () => {
  const response = Promise.withResolvers<void>()
  const updater = await showUpdater({}, response.promise)
  updater.push({ phase: 'ready' })
  response.resolve()
  await button('Reiniciar').click()
  await expect.element(card).toMatchTextContent('Actualización lista')
})
