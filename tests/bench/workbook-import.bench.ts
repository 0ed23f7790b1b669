// Measures the import of a workbook of 100,000 rows into a section: its conversion, the upload and the response.
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { openPortal } from '#tests/support/portal.ts'
import { createSalesWorkbook } from '#tests/support/sampleWorkbook.ts'
import { watchLongFrames } from './longFrames.ts'
import { printMedians } from './measure.ts'

const CONVERTING = 'longest frame while converting (ms; 0: none over 50)'

// Use a file on disk, because bytes from the test would be decoded on the page's main thread.
const folder = await mkdtemp(join(tmpdir(), 'workbook-'))
const file = join(folder, 'ventas.xlsx')
await writeFile(file, createSalesWorkbook(100_000).buffer)

await printMedians(
  async () => {
    await using portal = await openPortal({ as: 'admin', path: '/s/ventas' })
    const { page } = portal
    await page.getByRole('group', { name: 'Ventas con tarjeta' }).getByText(/^\$/).waitFor()
    await page.waitForTimeout(2000)
    const longestFrame = await watchLongFrames(page)
    // The page requests the conversation when the conversion has ended. Hold that request until the time is measured.
    const converted = Promise.withResolvers<{ ms: number; frame: number }>()
    const start = performance.now()
    await page.route('**/api/conversations', async (route) => {
      if (route.request().method() === 'POST')
        converted.resolve({ ms: performance.now() - start, frame: await longestFrame() })
      await route.continue()
    })
    await page.locator('header input[type=file]').setInputFiles(file)
    const { ms, frame } = await converted.promise
    await page.getByText(/tiene 100.001 filas/).waitFor()
    return {
      'conversion (ms)': ms,
      [CONVERTING]: frame,
      'longest frame until the assistant answers (ms)': await longestFrame(),
    }
  },
  { [CONVERTING]: 50 },
  3,
).finally(() => rm(folder, { recursive: true }))
