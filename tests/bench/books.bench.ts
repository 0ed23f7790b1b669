// Measures the books with 800 accounts and an entry of 200 lines, on a processor four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'
import { measureTimeToTable } from './measureTimeToTable.ts'

const DIGIT = 'slowest digit in an entry of 200 lines (ms)'
const RENDERED = 'trial balance of 800 accounts rendered (ms)'

await using portal = await openPortal({ as: 'admin', path: '/libros' })
const { page } = portal
async function send(path: string, data: object = {}): Promise<string> {
  const response = await page.request.post(`/api/ledger${path}?sociedad=insumos`, { data })
  if (!response.ok()) throw new Error(await response.text())
  return (await response.json()).id
}

const lines: object[] = []
for (let at = 0; at < 800; at += 1) {
  const cuenta = await send('/plan/cuentas', { cuenta: { codigo: `1.7.${100 + at}`, nombre: `Deudor ${at}` } })
  lines.push({ cuenta, [at % 2 ? 'haberCentavos' : 'debeCentavos']: 123_456 })
}
const createDraftEntry = (lineas: object[]) =>
  send('/asientos', { asiento: { fecha: portal.demo.today(), glosa: 'Saldos', lineas } })
await send(`/asientos/${await createDraftEntry(lines)}/contabilizar`)
await createDraftEntry(lines.slice(0, 200))

await (await portal.context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 })
await printMedians(
  async () => {
    await page.reload()
    const trialBalance = page.getByRole('tab', { name: 'Sumas y saldos' })
    await trialBalance.waitFor()
    const [renderedMs] = await Promise.all([
      page.evaluate(measureTimeToTable, '/api/ledger/sumas-saldos?sociedad=insumos'),
      trialBalance.click(),
    ])
    await page.locator('#libros-tab-asientos').click()
    await page.getByText('Editar', { exact: true }).click()
    await page.locator('[aria-label="Debe de la línea 101"]').fill('')
    await page.waitForTimeout(1000)
    return {
      [DIGIT]: await measureSlowestInteraction(page, () => page.keyboard.type('987654', { delay: 250 })),
      [RENDERED]: renderedMs,
    }
  },
  { [DIGIT]: 50, [RENDERED]: 500 },
  3,
)
