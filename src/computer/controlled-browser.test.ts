import { EventEmitter } from 'node:events'
import { expect, test } from 'vitest'
import { createControlledBrowser, type Frame } from './controlled-browser.ts'

test('an action fails if the user closes the window while it runs', async () => {
  const window = Object.assign(new EventEmitter(), { isDestroyed: () => false, show() {} })
  const page = {
    loadURL: async () => {},
    getTitle: () => '',
    getURL: () => '',
    executeJavaScriptInIsolatedWorld: () => new Promise(() => setImmediate(() => window.emit('closed'))),
  }
  const browser = createControlledBrowser(
    async () => true,
    async () => ({ window, page }) as unknown as Frame,
  )
  const { signal } = new AbortController()
  await browser.navigate('https://tienda.example/', signal)
  await expect(browser.act({ accion: 'leer_pagina' }, signal)).rejects.toThrow('Se cerró el navegador.')
})

test('a page that redirects by script while loading counts as loaded, although its first load is reported as aborted later', async () => {
  const window = Object.assign(new EventEmitter(), { isDestroyed: () => false, show() {} })
  let loading = true
  const page = Object.assign(new EventEmitter(), {
    async loadURL(url: string) {
      setImmediate(() => {
        page.emit('did-fail-load', {}, -3, 'ERR_ABORTED', url, true)
        loading = false
        page.emit('did-stop-loading')
      })
      throw Object.assign(new Error('ERR_ABORTED'), { code: 'ERR_ABORTED' })
    },
    isLoading: () => loading,
    getTitle: () => 'Pedidos',
  })
  const browser = createControlledBrowser(
    async () => true,
    async () => ({ window, page }) as unknown as Frame,
  )
  const arrived = await browser.navigate('https://tienda.example/', new AbortController().signal)
  expect(arrived).toEqual({ titulo: 'Pedidos', sitio: 'tienda.example' })
})
