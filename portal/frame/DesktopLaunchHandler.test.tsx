import type { ReactNode } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { onComposerFiles } from '#conversations/composerBus.ts'
import type { DesktopFile, LaunchRequest } from '#core/desktopBridge.ts'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { FormScope, useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { DesktopLaunchHandler } from './DesktopLaunchHandler.tsx'

const extract = { name: 'extracto.csv', base64: btoa('a;b') }

async function launchWith(
  take: () => Promise<LaunchRequest | null>,
  pickFiles = async (): Promise<DesktopFile[]> => [extract],
  form?: ReactNode,
) {
  const listeners = new Set<() => Promise<void>>()
  const subscribe = (listener: () => Promise<void>) => {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }
  vi.stubGlobal('brivokDesktop', { launch: { take, subscribe }, pickFiles })
  const received: string[] = []
  onTestFinished(onComposerFiles((files) => received.push(...files.map(({ name }) => name))))
  const announce = () => Promise.all([...listeners].map((listener) => listener()))
  const screen = await renderScreen(
    <>
      <DesktopLaunchHandler />
      {form}
      <ConfirmDialogHost />
    </>,
    { at: '/c/7' },
  )
  return { ...screen, received, announce }
}

test.each<LaunchRequest>([{ type: 'files', files: [extract] }, { type: 'attach' }])(
  '%j reaches the composer of a new conversation',
  async (request) => {
    const { router, received } = await launchWith(async () => request)
    await expect.poll(() => received).toEqual(['extracto.csv'])
    expect(router.state.location.pathname).toBe('/')
  },
)

test('a failed request is repeated later; files chosen after the frame has unmounted are dropped', async () => {
  const picker = Promise.withResolvers<DesktopFile[]>()
  const take = vi.fn().mockRejectedValueOnce(new Error()).mockResolvedValue({ type: 'attach' })
  const { router, received, announce, unmount } = await launchWith(take, () => picker.promise)
  expect(router.state.location.pathname).toBe('/c/7')
  const handled = announce()
  await expect.poll(() => router.state.location.pathname).toBe('/')
  await unmount()
  picker.resolve([extract])
  await handled
  expect(received).toEqual([])
})

test('if the user stays because of unsaved text, the files wait for the next new conversation', async () => {
  function TypedSettings() {
    useLeaveCheck({ changed: true, title: 'Cambios sin guardar', message: '', confirm: 'Descartar' })
    return null
  }
  const form = (
    <FormScope value="settings">
      <TypedSettings />
    </FormScope>
  )
  const { router, received } = await launchWith(async () => ({ type: 'files', files: [extract] }), undefined, form)
  await page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }).click()
  await expect.poll(() => received).toEqual(['extracto.csv'])
  expect(router.state.location.pathname).toBe('/c/7')
})
