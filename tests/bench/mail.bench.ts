// The list of mails has no pages: somebody searches among 2,000 of them.
import { openPortal } from '#tests/support/portal.ts'
import { report } from './measure.ts'
import { slowestAnswer } from './slowestAnswer.ts'

const KEYSTROKE = 'slowest keystroke in the search box (ms)'
const WANTED = '@hotel'

await using portal = await openPortal({ as: 'admin', path: '/correo', large: true })
const { page } = portal
const search = page.getByLabel('Buscar correos')

await report(
  async () => {
    await search.clear()
    await page.getByText('2.000 mensajes').waitFor()
    const keystroke = await slowestAnswer(page, async () => {
      await page.keyboard.type(WANTED, { delay: 200 })
      for (const _ of WANTED) await page.keyboard.press('Backspace', { delay: 200 })
    })
    return { [KEYSTROKE]: keystroke }
  },
  { [KEYSTROKE]: 50 },
)
