// Measures designed charts of 2,000 rows whose width changes, on a separate page in a production build.
import { openComponentPage } from '../support/componentPage.ts'
import { printMedians } from './measure.ts'

await using own = await openComponentPage(new URL('designed-page', import.meta.url))
await own.page.locator('svg.marks').nth(1).waitFor()
await printMedians(
  () => own.page.evaluate(() => window.measureRedraw()),
  { 'redraw of 2,000 points at a new width (ms)': 200, 'redraw of a line through them (ms)': 200 },
  9,
)
