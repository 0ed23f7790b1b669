// Measures an accounting firm with 60 companies of 8 filings each, on a processor four times slower than this one.
import { setTimeout as pause } from 'node:timers/promises'
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { openPlainPage } from './plainPage.ts'

const COLOR = "from the month's response to the new color (ms)"
const JUMP = 'the filing has moved by (px)'
const FILING = 'button[aria-label$="Declaración de IVA para Cliente 30"]'

await using portal = await openPortal({ as: 'contador', path: null })
const { demo, context } = portal
// The companies must be added before the request below, because that is when their records are
// created.
for (let client = 1; client <= 56; client += 1) {
  const [id, name] = [`cliente-${client}`, `Cliente ${client}`]
  const companies = [{ id: 'insumos', nombre: name }]
  demo.organizations.push({ id, name, country: 'AR', sample: true, size: 0.2, companies })
}
// The server creates the companies' records on the first request, which should not be measured.
await context.request.get('/api/estudio/tablero', { timeout: 90_000 })
const page = await openPlainPage(context)
await page.goto(`${portal.origin}/estudio`)
// The function is sent to the page as source text, so `find` has to be defined inside it and the
// selector has to come in as an argument. `find` looks again in each frame because navigation does
// not wait for the page's content.
await page.evaluate(async (filing) => {
  async function find(selector: string) {
    for (;;) {
      const found = document.querySelector<HTMLElement>(selector)
      if (found) return found
      await new Promise(requestAnimationFrame)
    }
  }
  const tab = await find('#estudio-tab-obligaciones')
  tab.click()
  const button = await find(filing)
  button.scrollIntoView({ block: 'center' })
}, FILING)

await printMedians(
  async () => {
    await pause(600)
    const [color, jump] = await page.evaluate(async (filing) => {
      const button = document.querySelector(filing) as HTMLElement
      const tile = button.parentElement as HTMLElement
      const { top } = tile.getBoundingClientRect()
      // Forgets the requests of earlier runs, so that the search below can only find one made
      // after this click.
      performance.clearResourceTimings()
      button.click()
      // The observer is attached in the same task as the click, so no response can be handled in
      // between. It watches the tile's own `data-state` and no other attribute, and changes inside
      // the tile do not end the wait.
      await new Promise((changed) => new MutationObserver(changed).observe(tile, { attributeFilter: ['data-state'] }))
      await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      const now = performance.now()
      const response = performance.getEntriesByType('resource').findLast(({ name }) => name.includes('periodo='))
      // `responseEnd` and `performance.now()` share one clock, so their difference leaves out the
      // time the server took. If no request matched, this line throws and the bench stops.
      const { responseEnd } = response as PerformanceResourceTiming
      return [now - responseEnd, Math.abs(tile.getBoundingClientRect().top - top)] as const
    }, FILING)
    return { [COLOR]: color, [JUMP]: jump }
  },
  { [COLOR]: 50, [JUMP]: 0 },
  7,
)
// The page lives in a browser context that `openPlainPage` created, apart from the portal's own,
// so it is closed here.
await page.close()
