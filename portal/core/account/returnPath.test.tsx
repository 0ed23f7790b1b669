import { expect, test, vi } from 'vitest'
import { saveDesktopReturnPath, savedReturnPath } from './returnPath.ts'

test.each([
  ['/whatsapp-login', '/desktop-login?state=1', '/whatsapp-login'],
  ['/whatsapp-login/x', '/desktop-login?state=1', '/desktop-login?state=1'],
  ['', '//evil.example/desktop-login?', undefined],
])('stored %s and %s lead to %s', (whatsapp, desktop, expected) => {
  sessionStorage.setItem('brivok.whatsapp-return', whatsapp)
  sessionStorage.setItem('brivok.desktop-return', desktop)
  expect(savedReturnPath()).toBe(expected)
})

test('nobody is led back to a sign-in that its program has given up', () => {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(0)
  saveDesktopReturnPath('?state=1')
  clock.mockReturnValue(9 * 60_000)
  expect(savedReturnPath()).toBe('/desktop-login?state=1')
  clock.mockReturnValue(11 * 60_000)
  expect(savedReturnPath()).toBeUndefined()
})
