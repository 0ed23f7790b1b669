import { expect, test, vi } from 'vitest'
import { scratchFolder } from '../scratch-folder.fixture.ts'
import { CONTENT_TOO_LARGE } from './error-messages.ts'
import { runOfficeInWorker } from './in-worker.ts'

test('a document that takes too long to read fails', async () => {
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.timeout(100))
  const bundle = scratchFolder({ 'worker.cjs': 'for (;;);' })('worker.cjs')
  const result = runOfficeInWorker(bundle, ['a.docx', {}, 'copias'], new AbortController().signal)
  await expect(result).rejects.toThrow(CONTENT_TOO_LARGE)
})
