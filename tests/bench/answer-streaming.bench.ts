// Measures the chat while a report of 30,000 characters, with headings, lists and tables, arrives in some 14 seconds.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const FRAME_MS = 1000 / 60
const [SCRIPTING, DROPPED] = ['scripting (ms of processor time)', 'dropped frames'] as const

/** Runs in the page. Returns the time of each frame while the answer's text grows. */
function recordFrameTimes() {
  return new Promise<number[]>((resolve) => {
    const times: number[] = []
    const writing = document.getElementsByClassName('writing')
    requestAnimationFrame(function onFrame(now) {
      if (writing.length || times.length) times.push(now)
      if (writing.length || !times.length) requestAnimationFrame(onFrame)
      else resolve(times)
    })
  })
}

async function measure() {
  await using portal = await openPortal({ as: 'admin', path: '/c/vencidas', pace: 1 / 3 })
  const { page, context } = portal
  await page.getByRole('table').first().waitFor()
  await page.locator('textarea').fill('Armame el informe de clientes')
  const browser = await context.newCDPSession(page)
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' })

  const [times] = await Promise.all([page.evaluate(recordFrameTimes), page.keyboard.press('Enter')])
  const { metrics } = await browser.send('Performance.getMetrics')
  const metricMs = (name: string) => 1000 * (metrics.find((metric) => metric.name === name)?.value ?? Number.NaN)
  const due = Math.round(((times.at(-1) ?? 0) - (times[0] ?? 0)) / FRAME_MS) + 1
  return {
    'characters on screen': (await page.locator('.markdown').last().innerText()).length,
    frames: times.length,
    [DROPPED]: due - times.length,
    [SCRIPTING]: metricMs('ScriptDuration'),
    'style and layout (ms of processor time)': metricMs('RecalcStyleDuration') + metricMs('LayoutDuration'),
  }
}

await printMedians(measure, { [SCRIPTING]: 1700, [DROPPED]: 0 })
