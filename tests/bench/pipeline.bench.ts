// Measures a board of 600 sales opportunities.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'

const VIEW = 'slowest change of view (ms)'
const KEYSTROKE = 'slowest keystroke in the search box (ms)'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', large: true, path: '/s/oportunidades' })
const { page } = portal

await printMedians(
  async () => {
    await page.reload()
    await page.getByRole('region', { name: 'Prospecto' }).locator('li').first().waitFor()
    // After a reload the board is showing, and its tab is taken to be the first.
    const [board, ...others] = await page.getByLabel('Vistas de CRM').getByRole('tab').elementHandles()
    const changes = []
    // The board's tab comes last, so that every click really changes the view: clicking it first
    // would change nothing. It also means that the search below is typed over the board.
    for (const tab of [...others, board]) changes.push(await measureSlowestInteraction(page, async () => tab?.click()))
    await page.getByLabel('Buscar en CRM').focus()
    const keystroke = await measureSlowestInteraction(page, () => page.keyboard.type('para las', { delay: 120 }))
    return { [VIEW]: Math.max(...changes), [KEYSTROKE]: keystroke }
  },
  { [VIEW]: 100, [KEYSTROKE]: 100 },
  3,
)
