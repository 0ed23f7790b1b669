import { EventEmitter } from 'node:events'
import { expect, test } from 'vitest'
import { createControlledBrowser, type Frame } from './controlled-browser.ts'

test('an action fails when the user closes the window in the middle of it', async () => {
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
