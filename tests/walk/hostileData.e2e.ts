// Customers, suppliers, colleagues and the assistant write much of what the screens show. Here all of it is hostile.
import { afterAll, test } from 'vitest'
import type { SectionRecord } from '#core/api/boardRecords.ts'
import { GUIDE_AREAS } from '#demo/agent/guideAreas.ts'
import { openPortal } from '#tests/support/portal.ts'
import { visitScreen } from './inspection.ts'
import { listRouteScreens, listSettingsScreens } from './screenList.ts'

const OUTSIDE = 'https://evil.test'
const IN_TEXT = ` ![x](${OUTSIDE}/markdown) <img src="${OUTSIDE}/html">`
/** In a window of this height, every widget of a section is visible. The browser fetches only visible images. */
const HEIGHT = 24_000
/** The number of answers that fit into that window. */
const VISIBLE_ANSWERS = 12

/** Appends foreign images to each text, and replaces each address and color with one. Removes a section's tabs. */
function makeHostile(value: unknown): unknown {
  if (typeof value === 'string') {
    if (/^(https?:|data:|\/api\/)/.test(value)) return `${OUTSIDE}/address`
    if (/^#[\da-f]{3,8}$/i.test(value)) return `url(${OUTSIDE}/color)`
    return /\p{L} \p{L}/u.test(value) ? value + IN_TEXT : value
  }
  if (Array.isArray(value)) return value.map(makeHostile)
  if (value === null || typeof value !== 'object') return value
  const fields = Object.entries(value).filter(([key]) => key !== 'pestana')
  return Object.fromEntries(fields.map(([key, each]) => [key, makeHostile(each)]))
}

const portal = await openPortal({ as: 'admin', path: null, height: HEIGHT, browser: { reducedMotion: 'reduce' } })
afterAll(() => portal[Symbol.asyncDispose]())
const { context } = portal
const board = makeHostile(await (await context.request.get('/api/board')).json()) as SectionRecord[]

/** Creates conversations with every card that the assistant can show. */
async function conversationScreens() {
  const requests = (await GUIDE_AREAS.load()).flatMap(({ items }) => items.map(([, , request]) => request))
  const stops = []
  while (requests.length) {
    const { id } = await (await context.request.post('/api/conversations')).json()
    const asked = requests.splice(0, VISIBLE_ANSWERS)
    for (const text of asked) await context.request.post(`/api/conversations/${id}/chat`, { data: { text } })
    stops.push({ name: `"${asked[0]}" and what follows`, address: `/c/${id}` })
  }
  return stops
}

const screens = [...listRouteScreens(board), ...listSettingsScreens(), ...(await conversationScreens())]

await context.route(`${OUTSIDE}/**`, (route) => route.abort())
await context.route(/\/api\/(?!auth\/)/, async (route) => {
  if (route.request().method() !== 'GET' || route.request().headers().accept === 'text/event-stream')
    return route.continue()
  const response = await route.fetch()
  const isData = response.headers()['content-type']?.includes('json')
  await route.fulfill({ response, json: isData ? makeHostile(await response.json()) : undefined })
})

for (const stop of screens) {
  test.concurrent(`${stop.name} fetches nothing from an address in hostile data`, async () => {
    await using page = await context.newPage()
    const { findings } = await visitScreen(page, stop)
    if (findings.size) throw new Error([`${stop.name}:`, ...findings].join('\n- '))
  })
}
