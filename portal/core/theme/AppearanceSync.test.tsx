import { expect, test, vi } from 'vitest'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { AppearanceSync } from './AppearanceSync.tsx'

test("the cached theme is applied first, then the server's, and both are removed on unmount", async () => {
  const root = document.documentElement
  const modes: string[] = []
  vi.stubGlobal('brivokDesktop', { appearance: async (mode: string) => void modes.push(mode) })
  const response = Promise.withResolvers()
  fakeServer({ 'GET /api/auth/appearance': () => response.promise })
  localStorage.setItem('brivok.appearance.Cruz%20del%20Sur.ana', 'dark')

  const screen = await renderScreen(<AppearanceSync org="Cruz del Sur" user="ana" />)
  expect(getComputedStyle(document.body).backgroundColor).toBe('rgb(16, 17, 22)')

  response.resolve({ theme: 'ocean' })
  await expect.poll(() => root.dataset.brivokTheme).toBe('ocean')
  expect(localStorage.getItem('brivok.appearance.Cruz%20del%20Sur.ana')).toBe('ocean')

  await screen.unmount()
  expect(root.style.getPropertyValue('--color-accent')).toBe('')
  expect(root.dataset.brivokTheme).toBeUndefined()
  expect(modes).toEqual(['dark', 'light', 'light'])
})
