// Measures a search among 2,000 mails, which are all in one list.
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'

const KEYSTROKE = 'slowest keystroke in the search box (ms)'
const HALTING = 'slowest keystroke if the first match opens in between (ms)'
const WANTED = '@hotel'

await using portal = await openPortal({ as: 'admin', path: '/correo', large: true })
const { page } = portal
const search = page.getByLabel('Buscar correos')

/**
 * Waits for the complete list before measuring, so that clearing an earlier search is not counted.
 * One Backspace per character then leaves the box empty again. With a delay of 200 ms the twelve
 * keys take about 2.4 seconds, with 400 ms about 4.8.
 */
async function typeAndEraseSearch(delay: number) {
  await search.clear()
  await page.getByText('2.000 mensajes').waitFor()
  return measureSlowestInteraction(page, async () => {
    await page.keyboard.type(WANTED, { delay })
    for (const _ of WANTED) await page.keyboard.press('Backspace', { delay })
  })
}

await printMedians(
  async () => ({ [KEYSTROKE]: await typeAndEraseSearch(200), [HALTING]: await typeAndEraseSearch(400) }),
  {
    [KEYSTROKE]: 50,
    [HALTING]: 50,
  },
)
