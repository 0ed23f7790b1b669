// With 600 card sales listed, on a computer four times slower than this one.
import { openPortal } from '#tests/support/portal.ts'
import { report } from './measure.ts'
import { slowestAnswer } from './slowestAnswer.ts'

const SALES = 600
const OPENING = 'opening a sale (ms)'
const KEYSTROKE = 'slowest keystroke in the search box (ms)'

await using portal = await openPortal({ as: 'admin', today: '2026-06-18', path: '/s/ventas' })
const { page } = portal
const processor = await portal.context.newCDPSession(page)
const slowDown = (rate: number) => processor.send('Emulation.setCPUThrottlingRate', { rate })

await report(
  async () => {
    await slowDown(1)
    await page.reload()
    await page.getByRole('tab', { name: 'Tarjetas' }).click()
    const footer = page.getByText(/^Mostrando \d+ de/)
    while (Number((await footer.innerText()).split(' ')[1]) < SALES) await footer.scrollIntoViewIfNeeded()
    const search = page.getByLabel('Buscar en ventas')
    await search.scrollIntoViewIfNeeded()
    const sale = page.locator('[aria-label^="Ver detalle de"]').first()
    await sale.hover()

    await slowDown(4)
    const opening = await slowestAnswer(page, () => sale.click())
    await search.focus()
    // Faster than the search's delay, so that every key meets the whole list.
    const keystroke = await slowestAnswer(page, () => page.keyboard.type('quilmes', { delay: 100 }))
    return { [OPENING]: opening, [KEYSTROKE]: keystroke }
  },
  { [OPENING]: 100, [KEYSTROKE]: 100 },
  3,
)
