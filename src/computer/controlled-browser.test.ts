import { EventEmitter } from 'node:events'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createControlledBrowser, type Frame } from './controlled-browser.ts'

test('an action fails if the user closes the window while it runs', async () => {
  const window = Object.assign(new EventEmitter(), { isDestroyed: () => false, isVisible: () => true })
  const page = Object.assign(new EventEmitter(), {
    loadURL: async () => {},
    isLoading: () => false,
    getTitle: () => '',
    getURL: () => '',
    mainFrame: { framesInSubtree: [] },
    executeJavaScriptInIsolatedWorld: () => new Promise(() => setImmediate(() => window.emit('closed'))),
  })
  const browser = createControlledBrowser(
    async () => true,
    async () => ({ window, page }) as unknown as Frame,
  )
  const { signal } = new AbortController()
  await browser.navigate('https://tienda.example/', signal)
  await expect(browser.act({ accion: 'leer_pagina' }, signal)).rejects.toThrow('Se cerró el navegador.')
})

test.for([
  ['aborted', () => Promise.reject(Object.assign(new Error('ERR_ABORTED'), { code: 'ERR_ABORTED' }))],
  ['finished', () => Promise.resolve()],
] as const)(
  'the title of a page to which a script redirects is read after it has loaded, if the first load counts as %s',
  async ([, reportFirstLoad]) => {
    const window = Object.assign(new EventEmitter(), { isDestroyed: () => false, isVisible: () => true })
    let loading = true
    const page = Object.assign(new EventEmitter(), {
      loadURL(url: string) {
        setImmediate(() => {
          page.emit('did-fail-load', {}, -3, 'ERR_ABORTED', url, true)
          loading = false
          page.emit('did-stop-loading')
        })
        return reportFirstLoad()
      },
      isLoading: () => loading,
      getTitle: () => (loading ? 'Un momento…' : 'Pedidos'),
    })
    const browser = createControlledBrowser(
      async () => true,
      async () => ({ window, page }) as unknown as Frame,
    )
    const arrived = await browser.navigate('https://tienda.example/', new AbortController().signal)
    expect(arrived).toEqual({ titulo: 'Pedidos', sitio: 'tienda.example' })
  },
)

test.for([
  ['keyDown', 'before-input-event'],
  ['mouseDown', 'before-mouse-event'],
  ['gestureTap', 'input-event'],
] as const)("the assistant waits after the user's %s", async ([type, event]) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const window = Object.assign(new EventEmitter(), { isDestroyed: () => false, isVisible: () => true })
  const page = Object.assign(new EventEmitter(), {
    loadURL: async () => {},
    isLoading: () => false,
    getTitle: () => '',
  })
  const browser = createControlledBrowser(
    async () => true,
    async () => ({ window, page }) as unknown as Frame,
  )
  const { signal } = new AbortController()
  await browser.navigate('https://tienda.example/', signal)
  page.emit(event, {}, { type })
  const act = vi.fn()
  const waiting = browser.waitForUser(signal).then(act)
  await new Promise((resolve) => setTimeout(resolve, 150))
  expect(act).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1500)
  await waiting
})

test('a page with a picture that never arrives can be used after a while', async () => {
  const window = Object.assign(new EventEmitter(), { isDestroyed: () => false, isVisible: () => true })
  const page = Object.assign(new EventEmitter(), {
    loadURL: () => new Promise(() => setImmediate(() => page.emit('did-navigate'))),
    isLoading: () => true,
    getTitle: () => 'Pedidos',
  })
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.abort())
  const browser = createControlledBrowser(
    async () => true,
    async () => ({ window, page }) as unknown as Frame,
  )
  const arrived = await browser.navigate('https://tienda.example/', new AbortController().signal)
  expect(arrived.titulo).toBe('Pedidos')
})
