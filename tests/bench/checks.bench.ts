// With 400 checks listed, on a computer four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { report } from './measure.ts'
import { slowestAnswer } from './slowestAnswer.ts'

const CHECKS = 400
const OPENING = 'opening a check (ms)'
const KEYSTROKE = 'slowest keystroke in the search box (ms)'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', large: true, path: '/s/cheques' })
const { page } = portal
const processor = await portal.context.newCDPSession(page)
const slowDown = (rate: number) => processor.send('Emulation.setCPUThrottlingRate', { rate })

await report(
  async () => {
    await slowDown(1)
    await page.reload()
    const footer = page.getByText(/^Mostrando \d+ de/)
    while (Number((await footer.innerText()).split(' ')[1]) < CHECKS) await footer.scrollIntoViewIfNeeded()
    const search = page.getByLabel('Buscar cheques')
    await search.scrollIntoViewIfNeeded()
    const check = page.locator('[aria-label^="Ver detalle de"]').first()
    await check.hover()

    await slowDown(4)
    const opening = await slowestAnswer(page, () => check.click())
    await search.focus()
    // Faster than the search's delay, so that every key meets the whole list.
    const keystroke = await slowestAnswer(page, () => page.keyboard.type('camiones', { delay: 60 }))
    return { [OPENING]: opening, [KEYSTROKE]: keystroke }
  },
  { [OPENING]: 50, [KEYSTROKE]: 50 },
  3,
)
