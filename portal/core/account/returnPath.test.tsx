import { expect, test, vi } from 'vitest'
import { pendingReturnPath, saveDesktopReturnPath } from './returnPath.ts'

test.each([
  ['/whatsapp-login', '/desktop-login?state=1', '/whatsapp-login'],
  ['/whatsapp-login/x', '/desktop-login?state=1', '/desktop-login?state=1'],
  ['', '//evil.example/desktop-login?', undefined],
])('with the stored paths %s and %s, the visitor returns to %s', (whatsapp, desktop, expected) => {
  sessionStorage.setItem('brivok.whatsapp-return', whatsapp)
  sessionStorage.setItem('brivok.desktop-return', desktop)
  expect(pendingReturnPath()).toBe(expected)
})

test('when a program has stopped waiting for its sign-in, the user is no longer sent back to it', () => {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0)
  saveDesktopReturnPath('?state=1')
  clock.mockReturnValue(9 * 60_000)
  expect(pendingReturnPath()).toBe('/desktop-login?state=1')
  clock.mockReturnValue(11 * 60_000)
  expect(pendingReturnPath()).toBeUndefined()
})
