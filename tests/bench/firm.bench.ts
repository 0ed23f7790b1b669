// With 60 companies of 8 filings each, on a processor that is four times slower.
import { openPortal } from '#tests/support/portal.ts'
import { report } from './measure.ts'

const COLOUR = "from the month's answer to the new colour (ms)"
const JUMP = 'the filing has moved by (px)'

// Without `today`: a page whose clock is set keeps no timings of its requests.
await using portal = await openPortal({ as: 'contador', path: null })
const { page, demo, context } = portal
for (let client = 1; client <= 56; client += 1) {
  const [id, name] = [`cliente-${client}`, `Cliente ${client}`]
  const companies = [{ id: 'insumos', nombre: name }]
  demo.organisations.push({ id, name, country: 'AR', sample: true, size: 0.2, companies })
}
// The server makes their papers on the first request, which is not what is measured.
await context.request.get('/api/estudio/tablero', { timeout: 90_000 })
await page.goto('/estudio')
await page.getByRole('tab', { name: 'Matriz mensual' }).click()
const filing = page.getByRole('button', { name: 'Declaración de IVA para Cliente 30' })
await filing.scrollIntoViewIfNeeded()
await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 })

await report(
  async () => {
    await page.waitForTimeout(600)
    const [colour, jump] = await filing.evaluate(async (button: HTMLElement) => {
      const tile = button.parentElement as HTMLElement
      const { top } = tile.getBoundingClientRect()
      performance.clearResourceTimings()
      button.click()
      await new Promise((changed) => new MutationObserver(changed).observe(tile, { attributeFilter: ['data-state'] }))
      await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      const now = performance.now()
      const answer = performance.getEntriesByType('resource').findLast(({ name }) => name.includes('periodo='))
      const { responseEnd } = answer as PerformanceResourceTiming
      return [now - responseEnd, Math.abs(tile.getBoundingClientRect().top - top)] as const
    })
    return { [COLOUR]: colour, [JUMP]: jump }
  },
  { [COLOUR]: 50, [JUMP]: 0 },
  7,
)
