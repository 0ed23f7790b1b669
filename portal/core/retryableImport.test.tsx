import { expect, test } from 'vitest'
import { retryableImport } from './retryableImport.ts'

test('in a browser that remembers a failed address, a repeat fetches the module under another', async () => {
  const address = import.meta.url.replace(/retryableImport\.test.*/, 'safeUrls.ts')
  const load = retryableImport(() =>
    Promise.reject(new TypeError(`Failed to fetch dynamically imported module: ${address}`)),
  )
  await expect(load()).rejects.toThrow('No hay conexión')
  expect(await load()).toHaveProperty('safePortalPath')
})
