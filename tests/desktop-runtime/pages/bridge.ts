import { randomUUID } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import type { PageParts } from './navigation.ts'
import { connectIsolatedWorlds, createRendererModule, type ToMain, type ToPage } from './worlds.ts'

const WORLD = 'bridge script'
const BINDING = 'standInToMain'

/** Runs the program's bridge script beside each page, and passes messages between this script and the program. */
export async function installBridge({ machine, contents, cdp, frameId }: PageParts, preload: string) {
  const [pageEnd, bridgeEnd] = [randomUUID(), randomUUID()]
  let currentWorld: string | undefined
  const worldIds = new Map<number, string>()

  async function sendToPage(message: ToPage, uniqueContextId = currentWorld) {
    if (!uniqueContextId) return
    const expression = `standInReceive(${JSON.stringify(message)})`
    // As in Electron, a message to a document that no longer exists is lost.
    await cdp.send('Runtime.evaluate', { expression, uniqueContextId }).catch(() => {})
  }

  async function callHandler({ id, channel }: ToMain, event: object, args: unknown[]): Promise<ToPage> {
    try {
      const handler = machine.ipc.handlers.get(channel)
      if (!handler) throw new Error(`No handler registered for '${channel}'`)
      return { kind: 'answer', id, value: await handler(event as Electron.IpcMainInvokeEvent, ...args) }
    } catch (error) {
      return { kind: 'answer', id, error: `Error invoking remote method '${channel}': ${error}` }
    }
  }

  cdp.on('Runtime.executionContextCreated', ({ context }) => {
    if (context.name !== WORLD || context.auxData?.frameId !== frameId) return
    currentWorld = context.uniqueId
    worldIds.set(context.id, context.uniqueId)
  })
  cdp.on('Runtime.bindingCalled', async ({ name, payload, executionContextId }) => {
    if (name !== BINDING || contents.isDestroyed()) return
    const world = worldIds.get(executionContextId)
    const message: ToMain = JSON.parse(payload)
    const event = { sender: contents, senderFrame: contents.mainFrame }
    const args = message.args.map(({ value }) => value)
    if (message.kind === 'send') machine.ipc.events.emit(message.channel, event, ...args)
    else await sendToPage(await callHandler(message, event, args), world)
  })

  // Pass the address that the script would see in Electron, since `location` itself cannot be changed.
  const bridgeScript = `if (window === top) {
    const { electron, receive } = (${createRendererModule})((${connectIsolatedWorlds})('${bridgeEnd}', '${pageEnd}'), ${BINDING})
    globalThis.standInReceive = receive
    const require = (name) => { if (name === 'electron') return electron; throw new Error('module not found: ' + name) }
    const isOwn = location.protocol === 'https:' && !/[.:]|^localhost$/.test(location.host)
    const address = new URL(isOwn ? location.href.replace('https', '${machine.scheme}') : location.href)
    ;((exports, location) => {\n${await readFile(preload, 'utf8')}\n})({}, address)
  }`
  await cdp.send('Runtime.addBinding', { name: BINDING, executionContextName: WORLD })
  // Install the page's side first, because it must listen before the bridge script exposes anything.
  const pageScript = `if (window === top) (${connectIsolatedWorlds})('${pageEnd}', '${bridgeEnd}')`
  await cdp.send('Page.addScriptToEvaluateOnNewDocument', { source: pageScript })
  await cdp.send('Page.addScriptToEvaluateOnNewDocument', { source: bridgeScript, worldName: WORLD })

  return {
    send: (channel: string, values: unknown[]) =>
      void sendToPage({ kind: 'message', channel, args: values.map((value) => ({ value })) }),
    announceDrop: (paths: string[]) =>
      sendToPage({ kind: 'drop', paths: Object.fromEntries(paths.map((path) => [basename(path), path])) }),
  }
}
