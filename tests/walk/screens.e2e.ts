import { afterAll, expect, test } from 'vitest'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { openPortal } from '#tests/support/portal.ts'
import { inspectScreen } from './inspection.ts'
import { listRouteScreens, listSettingsScreens } from './screenList.ts'

// These tests change nothing, so they share a server, a session and the browser's cache.
const portal = await openPortal({ as: 'admin', path: null, browser: { reducedMotion: 'reduce' } })
afterAll(() => portal[Symbol.asyncDispose]())
const board: SectionRecord[] = await (await portal.context.request.get('/api/board')).json()

for (const stop of [...listRouteScreens(board), ...listSettingsScreens()]) {
  test.concurrent(`${stop.name} opens without an error`, async () => {
    await using page = await portal.context.newPage()
    const findings = await inspectScreen(page, stop)
    if (findings.length) throw new Error([`${stop.name}:`, ...findings].join('\n- '))
  })
}

test('every tab of a section is visited', () => {
  const widgets = [undefined, 'Por día', 'Stock', 'Por día'].map((pestana) => ({ pestana }))
  const sections = [
    { id: 'ventas', widgets },
    { id: 'caja', widgets: [] },
  ] as SectionRecord[]
  expect(listRouteScreens(sections, ['/s/:id']).map(({ address }) => address)).toEqual([
    '/s/ventas?vista=Por%20d%C3%ADa',
    '/s/ventas?vista=Stock',
    '/s/caja',
  ])
})

test('the inspection of a screen finds each kind of error', async () => {
  await using page = await portal.context.newPage()
  await page.addInitScript(() => {
    const planter = new MutationObserver(() => {
      const main = document.querySelector('main')
      if (!main) return
      planter.disconnect()
      main.insertAdjacentHTML(
        'beforeend',
        '<p style="width: 500px">nav.sin_texto chat.pdf a@chat.test</p><button></button>',
      )
      // Read the whole response. Otherwise the request counts as running, because it may not be cached.
      void fetch('/api/no-existe').then((answer) => answer.text())
      throw new Error('Planted')
    })
    planter.observe(document, { childList: true, subtree: true })
  })
  expect(await inspectScreen(page, { name: 'start', address: '/' })).toEqual([
    'page error: Planted',
    'failed request: GET /api/no-existe (404)',
    'raw text key: nav.sin_texto',
    expect.stringContaining('button-name'),
    expect.stringMatching(/^at 390 px it scrolls sideways by 110 px: <p/),
  ])
})
