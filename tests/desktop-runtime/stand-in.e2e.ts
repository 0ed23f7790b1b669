/*
 * Checks the simulated desktop runtime by running the small proof program in it. The first test
 * works through the page: streaming, the bridge, a drop, a second start and a screenshot. The
 * second listens on the program's side, where `heard` collects navigations, windows and failed
 * loads, and then restarts the program on the same home folder.
 */
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { PNG } from 'pngjs'
import { expect, test } from 'vitest'
import { startDesktop } from './start-desktop.ts'

const main = join(import.meta.dirname, 'proof', 'main.js')

test('a small main process serves a page, streams, uses its bridge, receives a drop and can be captured', async () => {
  await using desktop = await startDesktop({ main })
  const { page, drop, screenshot } = await desktop.window()
  await page.waitForLoadState()

  // Listening starts before the fetch, because `once` misses an event that was emitted earlier.
  const cancelled = once(desktop.electron.app, 'stream-cancelled')
  const firstPiece = await page.evaluate(async () => {
    const stop = new AbortController()
    const piece = await (await fetch('/stream', { signal: stop.signal })).body?.getReader().read()
    stop.abort()
    return new TextDecoder().decode(piece?.value)
  })
  expect(firstPiece).toBe('proof://app')
  const [signalFired] = await cancelled
  expect(signalFired).toBe(false)

  expect(await page.evaluate('proof.ask("from")')).toBe('from proof://app/start')
  await expect(page.evaluate('proof.ask()')).rejects.toThrow("Error invoking remote method 'ask': Error: No.")
  expect(await page.evaluate('[typeof require, Object.isFrozen(proof)]')).toEqual(['undefined', true])

  await drop([main, import.meta.dirname])
  // The page assigns the array of paths to `textContent`, which joins them with a comma.
  await expect.poll(() => page.textContent('output')).toBe(`${main},${import.meta.dirname}`)
  await desktop.startSecond(['--again'])
  await expect.poll(() => page.textContent('output')).toBe('--again')

  const { width, height, data } = PNG.sync.read(await screenshot())
  // A pixel takes four bytes, so row 47 starts at byte 47 * 400 * 4 = 75200. Three bytes give the
  // colour without its alpha.
  const colorAt = (y: number) => data.toString('hex', y * width * 4, y * width * 4 + 3)
  // The view begins at y = 48: row 47 still shows the red window, row 48 the blue page.
  expect([width, height, colorAt(47), colorAt(48)]).toEqual([400, 300, 'ff0000', '0000ff'])
  expect(desktop.pageErrors).toEqual([])
})

test('the program controls navigations, windows and downloads, and its storage remains after a restart', async () => {
  await using desktop = await startDesktop({ main })
  const { page, contents, url } = await desktop.window()
  const heard: string[] = []
  for (const name of ['will-navigate', 'will-redirect']) {
    contents.on(name, (event) => {
      heard.push(`${name} ${event.url}`)
      if (!event.url.startsWith('proof:')) event.preventDefault()
    })
  }
  contents.on('did-fail-load', (_, code, __, address) => code !== -3 && heard.push(`failed ${address}`))
  contents.setWindowOpenHandler((details) => {
    heard.push(`window ${details.url}`)
    return { action: 'deny' }
  })

  const steps: Array<[script: string, event: string]> = [
    ['location = "https://elsewhere.test/"', 'will-navigate https://elsewhere.test/'],
    ['location = "mailto:ana@demo.test"', 'will-navigate mailto:ana@demo.test'],
    ['open("/second")', 'window proof://app/second'],
  ]
  for (const [script, event] of steps) {
    await page.evaluate(script)
    // Each poll empties `heard` as it reads it, so the next step starts with an empty list.
    await expect.poll(() => heard.splice(0)).toEqual([event])
  }
  await contents.loadURL('proof://app/moved')
  expect([url(), contents.getTitle(), heard.splice(0)]).toEqual([
    'proof://app/arrived',
    'Proof',
    ['will-redirect proof://app/arrived'],
  ])
  contents.navigationHistory.goBack()
  await expect.poll(() => [url(), contents.pageState.canGoBack]).toEqual(['proof://app/start', false])

  await page.evaluate('localStorage.kept = "yes"; location = "/file"')
  const saved = join(desktop.home, 'a.csv')
  ;(await desktop.dialogs.save()).choose(saved)
  await expect.poll(() => readFileSync(saved, 'utf8')).toBe('a;b')

  await expect(contents.loadURL('proof://app/broken')).rejects.toThrow()
  await expect.poll(() => heard).toContain('failed proof://app/broken')

  await desktop.quit()
  // A normal quit saves the storage, which a kill would skip. `again` is disposed first and leaves
  // the folder alone because it was given `home`; `desktop` then deletes it.
  await using again = await startDesktop({ main, home: desktop.home })
  expect(await (await again.window()).page.evaluate('localStorage.kept')).toBe('yes')
})
