// Measures the time from a key press in a price to the new total, with 200 lines and a processor four times slower.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const WRITTEN = 'key to new total (ms)'
const PAINTED = 'key to the end of its frame (ms)'

await using portal = await openPortal({ as: 'admin', path: null })
const { page, context, demo } = portal

const items = Array.from({ length: 200 }, (_, index) => ({
  description: `Concepto ${index + 1}`,
  quantity: '3',
  unitPriceCents: 10_000 + index,
  taxType: 'taxed',
  vatBp: index % 2 ? 2100 : 1050,
}))
const data = { issuerId: 'insumos', type: 6, date: demo.today(), customer: { documentType: 99 }, items }
const { id } = await (await context.request.post('/api/invoicing/invoices', { data })).json()
await page.goto(`/facturacion?invoice=${id}`)
await page.getByRole('button', { name: 'Editar', exact: true }).click()
await page.getByLabel('Precio unitario').nth(100).fill('1')
await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 })

/** Runs in the page. Measures from the next key press until the invoice shows the new total. */
function measureNextTotal() {
  let pressed = 0
  addEventListener('keydown', ({ timeStamp }) => (pressed = timeStamp), { once: true, capture: true })
  const timed = new Promise<[number, number]>((resolve) => {
    const watcher = new MutationObserver(() => {
      const written = performance.now() - pressed
      watcher.disconnect()
      requestAnimationFrame(() => setTimeout(() => resolve([written, performance.now() - pressed])))
    })
    watcher.observe(document.querySelector('form output') as Node, {
      subtree: true,
      characterData: true,
      childList: true,
    })
  })
  return { timed }
}

async function measure() {
  const watch = await page.evaluateHandle(measureNextTotal)
  await page.keyboard.press('7')
  const [written, painted] = await watch.evaluate(({ timed }) => timed)
  return { [WRITTEN]: written, [PAINTED]: painted }
}

await printMedians(measure, { [WRITTEN]: 50 }, 7)
