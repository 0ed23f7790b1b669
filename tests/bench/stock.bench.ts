// Measures the stock after an import of 5,000 products, on a processor four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'
import { measureTimeToTable } from './measureTimeToTable.ts'
import { openPlainPage } from './plainPage.ts'

const PRODUCTS = 5000
const RENDERED = 'catalogue rendered after its data (ms)'
const KEYSTROKE = 'slowest keystroke in the search box (ms)'

await using portal = await openPortal({ as: 'contador', path: '/stock' })
const { page } = portal
const lines = Array.from(
  { length: PRODUCTS },
  (_, at) => `ART-${at};Artículo ${at};Rubro ${at % 12};${100 + at},50;5;${at % 90}`,
)
const buffer = Buffer.from(['sku;nombre;categoria;precio;stock_minimo;stock_inicial', ...lines].join('\n'))
await page.getByRole('button', { name: 'Ajuste / CSV' }).click()
const started = performance.now()
await page.locator('input[accept^=".csv"]').setInputFiles({ name: 'productos.csv', mimeType: 'text/csv', buffer })
await page.getByText(`${PRODUCTS} creado(s)`).waitFor()
console.log(`  imported ${PRODUCTS} products in ${Math.round(performance.now() - started)} ms`)

const unrecorded = await openPlainPage(portal.context)
await printMedians(
  async () => {
    await unrecorded.goto(`${portal.origin}/stock`)
    return { [RENDERED]: await unrecorded.evaluate(measureTimeToTable, '/api/inventory/productos') }
  },
  { [RENDERED]: 300 },
  15,
)
await unrecorded.close()

await (await portal.context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 })
await printMedians(
  async () => {
    await page.reload()
    await page.getByLabel('Buscar productos').focus()
    const keystroke = await measureSlowestInteraction(page, () => page.keyboard.type('art-123', { delay: 200 }))
    await page.getByRole('tab', { name: 'Movimientos' }).click()
    await page.getByRole('button', { name: 'Registrar movimiento' }).click()
    const choice = await measureSlowestInteraction(page, async () => {
      await page.getByRole('combobox', { name: 'Producto' }).first().click()
      await page.keyboard.type('art-123', { delay: 200 })
    })
    return { [KEYSTROKE]: keystroke, 'slowest reaction of the product field (ms)': choice }
  },
  { [KEYSTROKE]: 100 },
)
