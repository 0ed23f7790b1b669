// Measures the counter while a scanner reads two codes per second, with 5,000 products and a processor four times
// slower.
import { setTimeout as sleep } from 'node:timers/promises'
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const SLOWEST = 'slowest code, from Enter to its visible line (ms)'
const MISSED = 'codes that are not on the ticket'
const createProductBarcode = (at: number) => String(7_791_000_000_000 + at)

await using portal = await openPortal({ as: 'contador', path: '/pos' })
const { page } = portal
const productos = Array.from({ length: 5000 }, (_, at) => ({
  id: `p${at}`,
  sku: `ART-${at}`,
  barcode: createProductBarcode(at),
  nombre: `Artículo ${at}`,
  categoria: `Rubro ${at % 12}`,
  unidad: 'u',
  moneda: 'ARS',
  precioCentavos: 10_000 + at,
  stockTotal: 9,
}))
await page.route('**/api/inventory/productos', (route) => route.fulfill({ json: { productos } }))
await page.getByRole('button', { name: 'Abrir turno' }).click()
await page.getByText('Ticket actual').waitFor()

/**
 * Runs in the page. Records the time from the Enter key of each scan until the product's line is painted. The time
 * includes waiting for earlier keys, because `timeStamp` is when the key was pressed.
 */
function recordScanDelays() {
  const [entered, waits]: [number[], number[]] = [[], []]
  addEventListener('keydown', ({ key, timeStamp }) => key === 'Enter' && entered.push(timeStamp), true)
  const drawn = (since: number) => requestAnimationFrame(() => setTimeout(() => waits.push(performance.now() - since)))
  const list = document.querySelector('[aria-label="Productos del ticket"]') as Element
  new MutationObserver(() => entered.splice(0).forEach(drawn)).observe(list, { childList: true })
  return waits
}

const browser = await portal.context.newCDPSession(page)
await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })

/** Types a code without waiting for the page, like a scanner. */
async function scan(code: string) {
  for (const key of [...code, 'Enter']) {
    void browser.send('Input.dispatchKeyEvent', { type: 'keyDown', key, text: key === 'Enter' ? '\r' : key })
    void browser.send('Input.dispatchKeyEvent', { type: 'keyUp', key })
    await sleep(5)
  }
}

await printMedians(
  async () => {
    await page.reload()
    await page.getByText('Artículo 17').waitFor()
    await page.waitForTimeout(1000)
    const waits = await page.evaluateHandle(recordScanDelays)
    for (let at = 0; at < 20; at += 1) await Promise.all([scan(createProductBarcode(4999 - at * 211)), sleep(500)])
    const lines = await page.getByRole('textbox', { name: 'Cantidad' }).count()
    const sorted = (await waits.jsonValue()).sort((one, other) => other - one)
    return { [MISSED]: 20 - lines, [SLOWEST]: sorted[0] ?? Number.NaN, 'median code (ms)': sorted[10] ?? Number.NaN }
  },
  { [MISSED]: 0, [SLOWEST]: 100 },
  3,
)
