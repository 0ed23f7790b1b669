import { setTimeout as pause } from 'node:timers/promises'
import type { BrowserWindow, WebContents } from 'electron'
import type { Key, PageAction } from '../computer-contract.ts'
import type { Frame } from './controlled-browser.ts'
import {
  fillNumberOrDateField,
  hasFocus,
  operateControl,
  readPage,
  type Step,
  setPasswordsHidden,
} from './page-scripts.ts'
import { toPlainNumber } from './plain-number.ts'

const CAPTURE_ATTEMPTS = 4
const CAPTURE_PAUSE_MS = 250
const CAPTURE_WIDTH = 1280
const MAX_HIDING_MS = 1000
const MAX_CAPTURE_BYTES = 2 * 1024 * 1024
/** The id of an isolated world. In it, scripts use the browser's own functions even if the site has replaced them. */
const SCRIPT_WORLD = 1001
const CURSOR_KEYS: readonly Key[] = ['Home', 'End', 'ArrowLeft', 'ArrowRight']
/** The pages in which a key has just moved the cursor. The next text is inserted there and replaces no old text. */
const pagesWithCursor = new WeakSet<WebContents>()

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

/** Hides or shows passwords in all frames. Resolves to whether there are any that the page shows. */
async function setPasswordsHiddenInFrames({ mainFrame }: WebContents, hidden: boolean) {
  const code = `(${setPasswordsHidden})(${hidden})`
  const results = mainFrame.framesInSubtree.map((frame) => frame.executeJavaScript(code).catch(() => false))
  // A frame that is busy or loads another page may never respond.
  return (await Promise.race([Promise.all(results), pause(MAX_HIDING_MS, [false])])).includes(true)
}

/** The assistant must not see what the user has typed as a password, even after a click on the site's "show password". */
async function takeScreenshotWithoutPasswords(page: WebContents, stop: AbortSignal) {
  if (!(await setPasswordsHiddenInFrames(page, true))) return takeScreenshot(page, stop)
  // Wait until the page is redrawn.
  await pause(CAPTURE_PAUSE_MS)
  return takeScreenshot(page, stop).finally(() => setPasswordsHiddenInFrames(page, false))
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

/**
 * Shows the assistant's window if it is hidden or minimized. If it got the focus, the site would receive what the user is
 * writing in the program.
 */
export function showWithoutFocus(window: BrowserWindow) {
  // On Windows, `showInactive` makes a maximized window smaller.
  if (!window.isVisible()) window.showInactive()
}

function pressKey(page: WebContents, key: Key) {
  // Electron calls the arrow keys `Up`, `Down`… Enter submits a form only if its character is sent as well.
  const keyCode = key.replace('Arrow', '')
  page.sendInputEvent({ type: 'keyDown', keyCode })
  if (key === 'Enter') page.sendInputEvent({ type: 'char', keyCode: '\r' })
  page.sendInputEvent({ type: 'keyUp', keyCode })
}

export async function actOnPage({ window, page }: Frame, action: PageAction, stop: AbortSignal): Promise<object> {
  if (action.accion === 'captura') return takeScreenshotWithoutPasswords(page, stop)
  if (action.accion === 'leer_pagina') return runInPage(page, readPage, null)

  async function runStep(selector: string, step: Step) {
    const problem = await runInPage(page, operateControl, { selector, step })
    if (problem) throw new Error(problem)
    stop.throwIfAborted()
  }

  let isCursorPlaced = pagesWithCursor.delete(page)
  if (action.accion !== 'tecla') {
    isCursorPlaced &&= await runInPage(page, hasFocus, action.selector)
    await runStep(action.selector, 'reach')
  }
  showWithoutFocus(window)
  if (action.accion === 'tecla') {
    pressKey(page, action.tecla)
    isCursorPlaced &&= action.tecla === 'Backspace'
    if (isCursorPlaced || CURSOR_KEYS.includes(action.tecla)) pagesWithCursor.add(page)
  } else if (action.accion === 'clic') await runStep(action.selector, 'click')
  else {
    const { selector, texto: text } = action
    const isFilledIn = await runInPage(page, fillNumberOrDateField, { selector, text, number: toPlainNumber(text) })
    if (!isFilledIn) {
      await runStep(selector, isCursorPlaced ? 'type' : 'replace')
      await page.insertText(text)
    }
  }
  return { hecho: true }
}
