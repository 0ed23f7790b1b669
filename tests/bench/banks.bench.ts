// Measures scrolling through the bank movements, first as a table and then as the list of a narrow window.
import { openPortal } from '#tests/support/portal.ts'
import { watchLongFrames } from './longFrames.ts'
import { median, printMedians } from './measure.ts'

const ROWS = 5000
const LONGEST = 'longest frame, 0 if none over 50 (ms)'

/** Runs in the page. Scrolls to the end of the list, waits for the next rows, and so on. */
async function scrollUntilLoaded(rowCount: number) {
  const panel = document.querySelector('[role=tabpanel]')
  const footer = panel?.querySelector('[aria-busy]')?.lastElementChild
  const box = panel?.closest('.overflow-y-auto')
  const countLoadedRows = () => Number(/Mostrando (\d+)/.exec(footer?.textContent.replaceAll('.', '') ?? '')?.[1])
  const pages: number[] = []
  let last = await new Promise(requestAnimationFrame)
  while (countLoadedRows() < rowCount) {
    const [before, start] = [countLoadedRows(), last]
    while (countLoadedRows() === before) {
      if (last - start > 10_000) throw new Error(`The list stopped growing at ${before} rows.`)
      box?.scrollBy(0, 600)
      last = await new Promise(requestAnimationFrame)
    }
    pages.push(last - start)
  }
  return { pages, rows: countLoadedRows() }
}

for (const width of [1440, 390]) {
  await using portal = await openPortal({ as: 'admin', path: null, large: true, width, today: '2026-06-18' })
  const { page } = portal
  console.log(`  ${width} pixels wide`)

  async function measure() {
    await page.goto('/bancos/cuentas')
    await page.getByRole('tab', { name: 'Movimientos' }).click()
    await page.getByRole('button', { name: 'Filtros' }).click()
    await page.getByLabel('Desde').fill('01/01/2024')
    await page.getByText(/movimientos · 01\/01\/2024/).waitFor()
    const longestFrame = await watchLongFrames(page)
    const { pages, rows } = await page.evaluate(scrollUntilLoaded, ROWS)
    return {
      rows,
      [LONGEST]: await longestFrame(),
      'a page among the first five (ms)': median(pages.slice(0, 5)),
      'a page among the last five (ms)': median(pages.slice(-5)),
    }
  }

  await printMedians(measure, { [LONGEST]: 50 }, 1)
}
