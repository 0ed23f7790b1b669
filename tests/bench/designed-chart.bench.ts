// Designed charts of 2,000 rows whose boxes change their width, in a production build of a page of its own.
import { openComponentPage } from '../support/componentPage.ts'
import { report } from './measure.ts'

await using own = await openComponentPage(new URL('designed-page', import.meta.url))
await own.page.locator('svg.marks').nth(1).waitFor()
await report(
  () => own.page.evaluate(() => window.measureRedraw()),
  { 'redraw of 2,000 points at a new width (ms)': 200, 'redraw of a line through them (ms)': 200 },
  9,
)
