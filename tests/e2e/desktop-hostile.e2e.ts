import { expect, test } from 'vitest'
import { startDesktop } from '#tests/desktop-runtime/start-desktop.ts'

test('only the server is shown the client certificate of the PC', async () => {
  const env = { BRIVOK_SERVER_URL: 'https://brivok.test' }
  await using desktop = await startDesktop({ env })
  const { contents, window } = await desktop.window()
  const hosts = ['brivok.test:443', 'brivok.test:8443', 'brivok.test.evil.test:443', 'accounts.google.com:443']
  const shownTo = (asker: typeof contents | null) =>
    Promise.all(hosts.map((host) => desktop.askForCertificate(host, asker)))
  expect(await shownTo(contents)).toEqual([true, false, false, false])
  expect(await shownTo(null)).toEqual([true, false, false, false])
  // The bar, like the controlled window, lives in another session than the portal.
  expect(await shownTo(window.webContents)).not.toContain(true)
})
