import childProcess from 'node:child_process'
import { createHash } from 'node:crypto'
import { chmodSync, existsSync, globSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { getConfig, validateConfiguration } from 'app-builder-lib/out/util/config/config.js'
import { DebugLogger } from 'builder-util'
import { expect, test, vi } from 'vitest'
import type { DesktopBridge } from '#core/desktopBridge.ts'
import { NOTICES_FILE } from '#scripts/build-notices.ts'
import { BUILT_PORTAL, ROOT } from '#scripts/folders.ts'
import { createChatDriver } from '#tests/support/chat.ts'
import { openDesktop } from '#tests/support/desktop.ts'
import manifest from '../../package.json' with { type: 'json' }
import { createAppHandler } from '../../src/protocol.ts'
import { scratchFolder } from '../../src/scratch-folder.fixture.ts'

declare const brivokDesktop: DesktopBridge

const FEED = 'https://updates.brivok.test'
/** The file that the packager creates for a signed program. */
const SIGNED_BUILD = 'updaterCacheDirName: updates\npublisherName:\n  - Gallimantra'
/** Records the arguments with which it was started, in a file beside it. */
const INSTALLER = '#!/bin/sh\necho "$@" > "$0.started"\n'

/** Returns an update feed that offers version 9.0.0 with the given bytes as its installer. */
function feedServing(installer: () => string, url = 'setup.exe') {
  const sha512 = createHash('sha512').update(INSTALLER).digest('base64')
  const latest = JSON.stringify({ version: '9.0.0', files: [{ url, sha512 }] })
  return (request: Request) => new Response(new URL(request.url).pathname.endsWith('.yml') ? latest : installer())
}

test.skipIf(process.platform === 'win32')(
  'a tampered update is rejected; the genuine one is installed, and the user is told',
  async () => {
    const at = scratchFolder({ 'app-update.yml': SIGNED_BUILD })
    using _powerShell = fakePowerShell(() => 'CN=Gallimantra')
    let served = INSTALLER.replace('echo', 'evil')
    const env = { BRIVOK_UPDATE_URL: FEED, XDG_CACHE_HOME: at(), HOME: at() }
    const installed = { packaged: true, home: at(), env, sites: { [FEED]: feedServing(() => served) } }
    await using program = await openDesktop(installed)
    const { page, desktop } = program
    const fetchUpdateState = () => page.evaluate(() => brivokDesktop.updates.state())

    await expect.poll(fetchUpdateState).toMatchObject({ phase: 'error', afterUpdate: false })
    await expect(page.evaluate(() => brivokDesktop.updates.install())).rejects.toThrow('todavía no está lista')

    served = INSTALLER
    desktop.clickMenu('Buscar actualizaciones')
    await expect.poll(fetchUpdateState).toMatchObject({ phase: 'ready', notice: 'ready' })
    const installer = at(globSync(['**/setup.exe'], { cwd: at() })[0])
    chmodSync(installer, 0o755)
    await page.evaluate('onbeforeunload = (event) => event.preventDefault()')
    await page.evaluate(() => void brivokDesktop.updates.install())
    expect((await desktop.dialogs.messageBox()).message).toBe('Hay cambios sin guardar.')
    await expect.poll(fetchUpdateState).toMatchObject({ phase: 'ready' })
    expect(existsSync(`${installer}.started`)).toBe(false)

    await page.evaluate('onbeforeunload = null')
    await page.evaluate(() => void brivokDesktop.updates.install())
    await desktop.ended
    await expect.poll(() => readFileSync(`${installer}.started`, 'utf8')).toBe('--updated /S --force-run\n')

    // Without a publisher's name the program cannot check an installer, so it must not even request the feed.
    writeFileSync(at('app-update.yml'), 'updaterCacheDirName: updates')
    await using updated = await openDesktop({ ...installed, version: '9.0.0' })
    const fetchStateAfterUpdate = () => updated.page.evaluate(() => brivokDesktop.updates.state())
    await expect.poll(fetchStateAfterUpdate).toMatchObject({ afterUpdate: true, phase: 'error' })
  },
)

/** Replaces PowerShell, which reports who signed a file. Without a signer, PowerShell cannot be started. */
function fakePowerShell(signer: () => string | undefined) {
  const missing = new Error('powershell.exe is not recognized')
  function reportSigner(
    _program: string,
    args: string[],
    _options: object,
    done: (error: Error | null, out: string) => void,
  ) {
    const Path = args.join().match(/'(.*)'/)?.[1]
    done(signer() ? null : missing, JSON.stringify({ Status: 0, Path, SignerCertificate: { Subject: signer() } }))
  }
  const spies = new DisposableStack()
  spies.use(vi.spyOn(childProcess, 'execFile').mockImplementation(reportSigner as never))
  spies.use(vi.spyOn(childProcess, 'execFileSync').mockThrow(missing))
  return spies
}

test("only an update with the publisher's signature is offered; if postponed, it does not cover the send button", async () => {
  const at = scratchFolder({ 'app-update.yml': SIGNED_BUILD })
  let offer: { signer?: string; file?: string } = {}
  using _powerShell = fakePowerShell(() => offer.signer)
  const env = { BRIVOK_UPDATE_URL: FEED, XDG_CACHE_HOME: at(), HOME: at(), LOCALAPPDATA: at() }
  const sites = { [FEED]: (request: Request) => feedServing(() => INSTALLER, offer.file)(request) }
  await using program = await openDesktop({ packaged: true, home: at(), env, sites })
  const fetchUpdatePhase = () => program.page.evaluate(async () => (await brivokDesktop.updates.state()).phase)
  await expect.poll(fetchUpdatePhase).toBe('error')

  for (const [next, outcome] of [
    [{ signer: 'CN=Otra empresa' }, 'error'],
    [{ signer: 'CN=Gallimantra', file: 'a’;calc;’.exe' }, 'error'],
    [{ signer: 'CN=Gallimantra' }, 'ready'],
  ] as const) {
    offer = next
    await program.page.evaluate(() => brivokDesktop.updates.check())
    await expect.poll(fetchUpdatePhase, { message: JSON.stringify(offer) }).toBe(outcome)
  }

  await program.signIn('admin')
  await program.contents.loadURL('brivok://app/c/informe')
  const { field, button } = createChatDriver(program.page)
  await field.fill('Gracias')
  await program.page.getByRole('region', { name: 'Actualizaciones' }).getByRole('button', { name: 'Cerrar' }).click()
  await button('Actualización lista').waitFor()
  const { width, height } = (await button('Enviar').boundingBox()) ?? { width: 0, height: 0 }
  await button('Enviar').click({ position: { x: width / 2, y: height - 2 }, trial: true })
})

test('the installed program adds tasks to the taskbar, and starts minimized with Windows', async () => {
  const at = scratchFolder({ 'AppData/BRIVOK AI/window-state.json': '{"width":900,"height":700,"maximized":true}' })
  await using program = await openDesktop({ packaged: true, home: at(), args: ['--iniciado-con-windows'] })
  const { desktop, window } = program
  await expect.poll(window.isMinimized).toBe(true)
  expect(window.isVisible()).toBe(false)
  window.restore()
  expect(window.isMaximized()).toBe(true)

  expect(desktop.system.jumpList.map((task) => task.arguments)).toEqual(['--nueva-conversacion', '--adjuntar'])
  desktop.clickMenu('Abrir al iniciar Windows')
  expect(desktop.system.loginItem).toEqual({ openAtLogin: true, args: ['--iniciado-con-windows'] })
})

test('the packager accepts its configuration, and every file that it names is in the build', async () => {
  await expect(getConfig(ROOT, null, null)).rejects.toThrow('Put the real server there')
  vi.stubEnv('BRIVOK_TRIAL', '1')
  const config = await getConfig(ROOT, null, null)
  await validateConfiguration(config, new DebugLogger(false))
  const named = [config.files, NOTICES_FILE, config.win?.icon, config.directories?.buildResources, manifest.main].flat()
  const paths = named.flatMap((entry) => (typeof entry === 'object' ? entry?.filter : entry))
  expect(paths).toContain('dist/portal')
  expect(paths.filter((path) => !existsSync(join(ROOT, String(path))))).toEqual([])
})

test('the program can serve every type of file in the built portal', async () => {
  const origins = { serverUrl: FEED, authOrigins: [] }
  const serve = createAppHandler({ root: BUILT_PORTAL, origins, fetchRemote: () => Promise.reject() })
  const assets = globSync(['{assets,entidades}/**/*.*', '*.{png,svg}'], { cwd: BUILT_PORTAL })
  const answers = await Promise.all(
    assets.map((path) => serve(new Request(`brivok://app/${path.replaceAll('\\', '/')}`))),
  )
  expect(assets).not.toEqual([])
  expect(assets.filter((_, index) => !answers[index]?.ok)).toEqual([])
})
