// Measures typing and deleting a search among 300 matches, on a processor four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const SLOWEST = 'slowest letter, from key to painted frame (ms)'
const KEYS = [...'bbva', ...Array(4).fill('Backspace'), ...'$ 2']

await using portal = await openPortal({ as: 'admin', path: '/conciliacion' })
const { page, context } = portal
await page.getByRole('tab', { name: /Coincidencias/ }).click()
const search = page.getByRole('searchbox', { name: /Buscar por monto/ })
await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 })

/** Runs in the page. Measures from the next key press until the frame after it is painted. */
function measureNextKeyPress() {
  const time = new Promise<number>((resolve) => {
    const wait = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)))
    addEventListener('keydown', wait, { once: true })
  })
  return { time }
}

async function measure() {
  await search.fill('')
  const times: number[] = []
  for (const key of KEYS) {
    await page.evaluate(() => new Promise((idle) => requestIdleCallback(idle)))
    const watch = await page.evaluateHandle(measureNextKeyPress)
    await page.keyboard.press(key)
    times.push(await watch.evaluate(({ time }) => time))
  }
  times.sort((a, b) => a - b)
  return { 'median letter (ms)': times[Math.floor(times.length / 2)] ?? Number.NaN, [SLOWEST]: Math.max(...times) }
}

await printMedians(measure, { [SLOWEST]: 50 })
