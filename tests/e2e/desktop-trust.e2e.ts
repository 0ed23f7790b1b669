import { createSocket } from 'node:dgram'
import { once } from 'node:events'
import { setTimeout as pause } from 'node:timers/promises'
import { beforeAll, expect, test } from 'vitest'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { openDesktop, type Program } from '#tests/support/desktop.ts'

declare const brivokDesktop: DesktopBridge

const SIGN_IN_SERVICE = 'https://accounts.google.com'
const sites = { [SIGN_IN_SERVICE]: () => new Response('<h1>Hola</h1>', { headers: { 'content-type': 'text/html' } }) }

/** Runs in the page. Calls every function of the bridge and returns the different results. */
async function tryEveryOperation() {
  const groups = [brivokDesktop, brivokDesktop.launch, brivokDesktop.computer, brivokDesktop.updates]
  const operations = groups
    .flatMap((group) => Object.entries(group))
    .filter(([name, member]) => typeof member === 'function' && !name.startsWith('subscribe'))
  const outcomes = operations.map(([, call]) =>
    (call as () => Promise<unknown>)().then(String, (error) => error.message),
  )
  return [...new Set(await Promise.all(outcomes))]
}

// Starting the program takes longer than any of these tests, and each leaves it as it was.
let program: Program
beforeAll(async () => {
  program = await openDesktop({ sites })
  return () => program[Symbol.asyncDispose]()
})

test('a sign-in service opens in a window without the bridge and the session; other links need a confirmation', async () => {
  const { desktop, page, server } = program
  await page.evaluate((address) => void open(address), SIGN_IN_SERVICE)
  const foreign = await desktop.window(1)
  await foreign.page.getByRole('heading').waitFor()
  expect(await foreign.page.evaluate(tryEveryOperation)).toEqual(['Acceso no permitido.'])
  expect(await foreign.askPermission('clipboard-sanitized-write')).toBe(false)

  await foreign.page.evaluate('heard = []; void brivokDesktop.updates.subscribe((state) => heard.push(state))')
  await page.evaluate(() => brivokDesktop.updates.dismiss())
  await foreign.contents.settled()
  expect(await foreign.page.evaluate('heard')).toEqual([])

  await foreign.page.evaluate(`location = '${server.origin}/forgot-password?a=1#b'`)
  await expect.poll(foreign.url).toBe('brivok://app/forgot-password?a=1#b')

  await page.evaluate('open("http://insecure.test/"); open("file:///etc/passwd"); location = "https://left.test/"')
  const left = await desktop.dialogs.messageBox()
  await program.goBackToWindow()
  // The second click of a double click on the page only brings the question back.
  const doubleClick = desktop.dialogs.messageBox().then((question) => question.press('Abrir'))
  await page.evaluate('void open("https://accepted.test/a?b")')
  await doubleClick
  const accepted = await desktop.dialogs.messageBox()
  await pause(700)
  accepted.press('Abrir')
  await expect.poll(() => desktop.system.openedAddresses.splice(0)).toEqual(['https://accepted.test/a?b'])
  expect([left.detail, accepted.detail]).toEqual(['left.test', 'accepted.test'])
  expect([program.url(), desktop.windows.length]).toEqual(['brivok://app/login', 2])
  foreign.window.close()
  await expect.poll(() => desktop.windows.length).toBe(1)
})

test('a document from the server has no bridge, and would get no response if it had one', async () => {
  await program.addSession('admin')
  await program.page.evaluate('void open("brivok://app/forgot-password")')
  const { page, contents, url, window } = await program.desktop.window(1)
  await page.getByRole('textbox').waitFor()
  await page.evaluate(() => history.pushState(null, '', '/api/info'))
  await expect.poll(url).toBe('brivok://app/api/info')
  expect(await page.evaluate(tryEveryOperation)).toEqual(['Acceso no permitido.'])

  await contents.loadURL('brivok://app/api/auth/me')
  expect(await page.evaluate('typeof brivokDesktop')).toBe('undefined')
  await contents.loadURL('brivok://app/api/widgets/7/vista')
  expect(await page.evaluate('origin')).toBe('null')
  window.close()
})

/** Runs in the page. Tries to reach a host by WebRTC, and returns when no connection is possible. */
async function callPeer(port: number) {
  const line = new RTCPeerConnection({ iceServers: [{ urls: `stun:127.0.0.1:${port}` }] })
  line.createDataChannel('figures')
  await line.setLocalDescription()
  while (line.iceGatheringState !== 'complete') await new Promise((resolve) => setTimeout(resolve, 20))
}

test('a page that the assistant wrote cannot contact a host by WebRTC either', async () => {
  const host = createSocket('udp4')
  const heard = once(host, 'message').then(() => 'heard')
  await once(host.bind(0, '127.0.0.1'), 'listening')
  await program.page.evaluate('void open("brivok://app/forgot-password")')
  const { page, contents, window } = await program.desktop.window(1)
  await contents.loadURL('brivok://app/api/widgets/7/vista')
  const ended = page.evaluate(callPeer, host.address().port).then(() => 'gave up')
  expect(await Promise.race([heard, ended])).toBe('gave up')
  window.close()
  host.close()
})

test('the portal may copy, must ask for the microphone, and has no other permission', async () => {
  const { askPermission, desktop } = program
  expect(await askPermission('clipboard-sanitized-write')).toBe(true)
  expect(await askPermission('clipboard-read')).toBe(false)
  expect(await askPermission('media', { mediaTypes: ['audio', 'video'] })).toBe(false)

  const notifications = askPermission('notifications')
  expect(await askPermission('media', { mediaTypes: ['audio'] })).toBe(false)
  ;(await desktop.dialogs.messageBox()).dismiss()
  expect(await notifications).toBe(false)

  const microphone = askPermission('media', { mediaTypes: ['audio'] })
  const question = await desktop.dialogs.messageBox()
  question.press('Permitir')
  expect([question.message, await microphone]).toEqual(['¿Permitís usar el micrófono para dictar?', true])
})

test('the PDF viewer may write the file that the user has chosen, and no page may write files', () => {
  const mayWriteFiles = (origin: string) =>
    program.contents.session.permissionCheck?.(null, 'fileSystem', origin, { isMainFrame: false })
  const origins = ['chrome-extension://mhjfbmdgcfjbbpaeojofohoefgiehjai/', 'brivok://app/', `${SIGN_IN_SERVICE}/`]
  expect(origins.map(mayWriteFiles)).toEqual([true, false, false])
})

test('external accounts are authorized in the browser, by users with the permission to connect them', async () => {
  const { page, desktop } = program
  await program.addSession('ventas')
  await expect(page.evaluate(() => brivokDesktop.connectFigma())).rejects.toThrow('Revisá tus permisos')

  await program.addSession('admin')
  for (const operation of ['connectMarketplace', 'connectInvoiceMail', 'connectFigma'] as const) {
    await page.evaluate((name) => brivokDesktop[name](), operation)
  }
  const hosts = desktop.system.openedAddresses.splice(0).map((address) => new URL(address).host)
  expect(hosts).toEqual(['auth.mercadolibre.com.ar', 'accounts.google.com', 'www.figma.com'])
})

test('after returning from the browser, the user sees the current state of the connected accounts', async () => {
  const { page, contents, window, server } = program
  await program.signIn('admin')
  await contents.loadURL('brivok://app/correo')
  await page.getByRole('button', { name: 'mariana@cruzdelsur.test' }).waitFor()
  await contents.session.fetch(`${server.origin}/api/outgoing-mail/accounts/google`, { method: 'DELETE' })
  window.blur()
  window.focus()
  await page.getByRole('button', { name: 'Conectar cuenta' }).waitFor()
})
