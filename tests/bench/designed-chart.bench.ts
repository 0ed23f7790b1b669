// A designed chart of 2,000 points whose box changes its width, in a production build of a page of its own.
import { openOwnPage } from '../support/ownPage.ts'
import { report } from './measure.ts'

await using own = await openOwnPage(new URL('designed-page', import.meta.url))
await own.page.locator('svg.marks').waitFor()
await report(
  () => own.page.evaluate(() => window.measureRedraw()),
  { 'redraw of 2,000 points at a new width (ms)': 200 },
  9,
)
