// Measures a table of 10,000 rows, on a separate page in a production build.
import { openComponentPage } from '../support/componentPage.ts'
import { printMedians } from './measure.ts'

await using own = await openComponentPage(new URL('table-page', import.meta.url))
await printMedians(
  async () => {
    await own.page.reload()
    return own.page.evaluate(() => window.measureTable())
  },
  { 'first rendered after its data (ms)': 50, 'longest frame while scrolling (ms)': 50 },
)
