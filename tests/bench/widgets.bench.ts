// Measures 24 charts of a year of days, and a table of 5,000 rows, on a separate page in a production build.
import { openComponentPage } from '../support/componentPage.ts'
import { printMedians } from './measure.ts'

await using own = await openComponentPage(new URL('widgets-page', import.meta.url))
await own.page.route('**/api/**', (route) => route.fulfill({ status: 404 }))
await printMedians(
  async () => {
    await own.page.reload()
    return own.page.evaluate(() => window.measureWidgets())
  },
  {
    'visible charts rendered after their data (ms)': 1000,
    'longest wait of a click, until the last chart (ms)': 100,
    'slowest keystroke in 5,000 rows (ms)': 50,
  },
)
