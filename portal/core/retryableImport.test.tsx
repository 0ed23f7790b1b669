import { expect, test } from 'vitest'
import { retryableImport } from './retryableImport.ts'

test('some browsers remember a failed URL, so a retry loads the module from another one', async () => {
  const address = import.meta.url.replace(/retryableImport\.test.*/, 'safeUrls.ts')
  const load = retryableImport(() =>
    Promise.reject(new TypeError(`Failed to fetch dynamically imported module: ${address}`)),
  )
  await expect(load()).rejects.toThrow('No hay conexión')
  expect(await load()).toHaveProperty('safePortalPath')
})
