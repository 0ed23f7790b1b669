// Measures a section of thirty widgets: opening it, changing its period, and searching in it.
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { CARD_SALES, widgetDraft } from '#demo/board/drafts.ts'
import { SECTION_FILES } from '#demo/board/sections.ts'
import { openPortal } from '#tests/support/portal.ts'
import { watchLongFrames } from './longFrames.ts'
import { printMedians } from './measure.ts'

const WIDGETS = 30
const KINDS = ['kpi', 'kpi', 'kpi', 'area', 'barras', 'tabla']
const OPENING = 'data requests on opening'
const FILTERING = 'data requests after a filter change'
const TYPING = 'longest frame while typing (ms; 0: none over 50)'

await using portal = await openPortal({ as: 'admin', path: null })
const { page } = portal
const widgets = Array.from({ length: WIDGETS }, (_, at) => {
  const kind = KINDS[at % KINDS.length] ?? ''
  const source = kind === 'barras' ? { ...CARD_SALES, agrupar: 'comercio' } : CARD_SALES
  return widgetDraft(kind === 'kpi' ? 4 : kind === 'tabla' ? 12 : 6, kind, `Widget ${at}`, source)
})
SECTION_FILES.all().push({
  section: { id: 'grande', titulo: 'Grande', widgets },
  template: { id: 'grande', categoria: '' },
})
const installed = await page.request.post('/api/templates/grande/install')
const { seccion }: { seccion: SectionRecord } = await installed.json()

let requests = 0
page.on('request', (request) => {
  if (request.url().includes('/api/widgets/')) requests += 1
})

async function countRequestsDuring(act: () => Promise<unknown>) {
  requests = 0
  await Promise.all([page.waitForResponse(/\/api\/widgets\//), act()])
  await page.locator('[data-skeleton], [aria-busy=true]').first().waitFor({ state: 'detached' })
  await page.waitForTimeout(1000)
  return requests
}

await printMedians(
  async () => {
    const opening = await countRequestsDuring(() => page.goto(`/s/${seccion.id}`))
    const filtering = await countRequestsDuring(() => page.getByRole('button', { name: 'Mes anterior' }).click())
    await page.getByLabel('Buscar en la sección').focus()
    const longestFrame = await watchLongFrames(page)
    let typing = 0
    const searching = await countRequestsDuring(async () => {
      await page.keyboard.type('quilmes', { delay: 100 })
      typing = await longestFrame()
    })
    const arriving = await longestFrame()
    await page.evaluate(() => {
      for (const key of Object.keys(localStorage)) if (key.startsWith('brivok.filtros.')) localStorage.removeItem(key)
    })
    return {
      [OPENING]: opening,
      [FILTERING]: filtering,
      'data requests for the typed word': searching,
      [TYPING]: typing,
      'longest frame while its figures arrive (ms)': arriving,
    }
  },
  { [OPENING]: WIDGETS, [FILTERING]: WIDGETS, [TYPING]: 50 },
)
