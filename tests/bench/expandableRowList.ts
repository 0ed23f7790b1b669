import type { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'

const OPENING = 'opening a row (ms)'
const KEYSTROKE = 'slowest keystroke in the search box (ms)'

type List = { tab?: string; rows: number; searchLabel: string; word: string; aimMs: number }

/** Loads this many rows of a workspace's list, opens one and types a search, on a processor four times slower. */
export async function reportExpandableRowList({ page, context }: Awaited<ReturnType<typeof openPortal>>, list: List) {
  const processor = await context.newCDPSession(page)
  const slowDown = (rate: number) => processor.send('Emulation.setCPUThrottlingRate', { rate })

  await printMedians(
    async () => {
      await slowDown(1)
      await page.reload()
      if (list.tab) await page.getByRole('tab', { name: list.tab }).click()
      const footer = page.getByText(/^Mostrando \d+ de/)
      while (Number((await footer.innerText()).split(' ')[1]) < list.rows) await footer.scrollIntoViewIfNeeded()
      const search = page.getByLabel(list.searchLabel)
      await search.scrollIntoViewIfNeeded()
      const row = page.locator('[aria-label^="Ver detalle de"]').first()
      await row.hover()

      await slowDown(4)
      const opening = await measureSlowestInteraction(page, () => row.click())
      await search.focus()
      // Type faster than the search's delay, so that every key press meets the complete list.
      const keystroke = await measureSlowestInteraction(page, () => page.keyboard.type(list.word, { delay: 100 }))
      return { [OPENING]: opening, [KEYSTROKE]: keystroke }
    },
    { [OPENING]: list.aimMs, [KEYSTROKE]: list.aimMs },
    3,
  )
}
