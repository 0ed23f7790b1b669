// Measures a selection of 1,000 bank movements from several pages, on a processor four times slower than this one.
import type { Page } from 'playwright'
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'

const CLICK = 'slowest click on a row (ms)'
const FRAME = "median frame while a column's edge is dragged (ms)"

async function measureFrameWhileDragging(page: Page) {
  const edge = await page.getByRole('separator', { name: 'Ancho de Descripción' }).boundingBox()
  const [x, y] = [(edge?.x ?? 0) + 4, (edge?.y ?? 0) + 10]
  await page.mouse.move(x, y)
  await page.mouse.down()
  const frames = await page.evaluateHandle(() => {
    const drawn = { times: [] as number[], watching: true }
    const note = (time: number) => drawn.times.push(time) && drawn.watching && requestAnimationFrame(note)
    requestAnimationFrame(note)
    return drawn
  })
  await page.mouse.move(x + 160, y, { steps: 40 })
  await page.mouse.move(x, y, { steps: 40 })
  const { times } = await frames.evaluate((drawn) => Object.assign(drawn, { watching: false }))
  await page.mouse.up()
  const lengths = times.slice(1).map((time, index) => time - (times[index] ?? 0))
  return lengths.sort((a, b) => a - b)[Math.floor(lengths.length / 2)] ?? Number.NaN
}

await using portal = await openPortal({ as: 'admin', path: '/s/conciliacion-bancaria', height: 1200 })
const { page } = portal
await page.getByRole('button', { name: 'Confirmar cruces' }).first().click()
await page.getByRole('button', { name: 'Extracto', exact: true }).click()
for (let turned = 1; turned <= 20; turned += 1) {
  await page.locator('[aria-busy=false] > .worktable thead input:not(:checked)').check()
  await page.getByRole('button', { name: 'Siguiente' }).press('Enter')
  await page.getByText(new RegExp(`^${turned + 1} / `)).waitFor()
}
await page.getByText('1.000 seleccionados').first().waitFor()

const browser = await portal.context.newCDPSession(page)
await browser.send('Performance.enable', { timeDomain: 'threadTicks' })
async function readProcessorTime() {
  const { metrics } = await browser.send('Performance.getMetrics')
  return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
}

await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
await printMedians(
  async () => {
    const row = await page.locator('.worktable tbody tr').first().boundingBox()
    const before = await readProcessorTime()
    const click = await measureSlowestInteraction(page, async () => {
      await page.keyboard.down('Control')
      for (const line of [0, 1, 2, 3])
        await page.mouse.click((row?.x ?? 0) + 200, (row?.y ?? 0) + 18 + 36 * line, { delay: 200 })
      await page.keyboard.up('Control')
    })
    const work = ((await readProcessorTime()) - before) / 4
    return {
      [CLICK]: click,
      'processor time of a move and a click (ms)': work,
      [FRAME]: await measureFrameWhileDragging(page),
    }
  },
  { [CLICK]: 50, [FRAME]: 34 },
)
