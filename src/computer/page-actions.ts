import { setTimeout as pause } from 'node:timers/promises'
import type { WebContents } from 'electron'
import type { Key, PageAction } from '../computer-contract.ts'
import type { Frame } from './controlled-browser.ts'
import { operateControl, readPage } from './page-scripts.ts'

const CAPTURE_ATTEMPTS = 4
const CAPTURE_PAUSE_MS = 250
const CAPTURE_WIDTH = 1280
const MAX_CAPTURE_BYTES = 2 * 1024 * 1024
/** The id of an isolated world. In it, scripts use the browser's own functions even if the site has replaced them. */
const SCRIPT_WORLD = 1001

/** Runs a function in the page. Its argument is sent as JSON, so it cannot contain code. */
async function runInPage<Argument, Result>(
  page: WebContents,
  script: (argument: Argument) => Result,
  argument: Argument,
) {
  const code = `(${script})(${JSON.stringify(argument)})`
  const result: Result | undefined = await page.executeJavaScriptInIsolatedWorld(SCRIPT_WORLD, [{ code }])
  // In an isolated world, a script that throws, for example because of an invalid selector, returns undefined.
  if (result === undefined) throw new Error('No pudimos trabajar en la página.')
  return result
}

export async function takeScreenshot(page: Pick<WebContents, 'capturePage'>, stop: AbortSignal) {
  for (let attempt = 1; attempt <= CAPTURE_ATTEMPTS; attempt++) {
    if (attempt > 1) await pause(CAPTURE_PAUSE_MS)
    stop.throwIfAborted()
    const picture = await page.capturePage(undefined, { stayHidden: true, stayAwake: false }).catch(() => undefined)
    if (!picture || picture.isEmpty()) continue
    const png = picture.resize({ width: CAPTURE_WIDTH }).toPNG()
    if (png.length > MAX_CAPTURE_BYTES) throw new Error('La captura es demasiado grande.')
    return { png: png.toString('base64') }
  }
  throw new Error('El navegador todavía no pudo dibujar la página. Volvé a observarla.')
}

function pressKey(page: WebContents, key: Key) {
  // Electron calls the arrow keys `Up`, `Down`… The key events of Enter do not submit a form, only its character does.
  const keyCode = key.replace('Arrow', '')
  page.sendInputEvent({ type: 'keyDown', keyCode })
  if (key === 'Enter') page.sendInputEvent({ type: 'char', keyCode: '\r' })
  page.sendInputEvent({ type: 'keyUp', keyCode })
}

export async function actOnPage({ window, page }: Frame, action: PageAction, stop: AbortSignal): Promise<object> {
  if (action.accion === 'captura') return takeScreenshot(page, stop)
  if (action.accion === 'leer_pagina') return runInPage(page, readPage, null)

  async function runStep(selector: string, step: Parameters<typeof operateControl>[0]['step']) {
    const problem = await runInPage(page, operateControl, { selector, step })
    if (problem) throw new Error(problem)
    stop.throwIfAborted()
  }

  if (action.accion !== 'tecla') await runStep(action.selector, 'reach')
  window.focus()
  page.focus()
  if (action.accion === 'tecla') pressKey(page, action.tecla)
  else if (action.accion === 'clic') await runStep(action.selector, 'click')
  else {
    await runStep(action.selector, 'type')
    await page.insertText(action.texto)
  }
  return { hecho: true }
}
