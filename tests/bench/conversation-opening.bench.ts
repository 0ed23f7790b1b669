// Measures how long a conversation of 400 messages takes to appear, if all of them arrive in one response.
import { loadHistory as openSample } from '#demo/agent/conversation.ts'
import { conversationsOf } from '#demo/agent/conversations.ts'
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

const ADDRESS = '/api/conversations/diario'
const OPENED = 'from the data to the first visible message (ms)'

/**
 * Runs in the page. Returns the time from the arrival of the conversation's data until its messages are visible. The
 * timeout after an animation frame runs when that frame is painted.
 */
async function measureOpening({ address, turns }: { address: string; turns: number }) {
  async function untilPainted(isDrawn: () => boolean) {
    do await new Promise(requestAnimationFrame)
    while (!isDrawn())
    await new Promise((resolve) => setTimeout(resolve))
    const [data] = performance.getEntriesByName(location.origin + address) as PerformanceResourceTiming[]
    return performance.now() - (data?.responseEnd ?? Number.NaN)
  }
  const texts = document.getElementsByClassName('markdown')
  return { opened: await untilPainted(() => texts.length > 0), whole: await untilPainted(() => texts.length >= turns) }
}

async function measure() {
  await using portal = await openPortal({ as: 'admin', path: '/' })
  const { page, demo } = portal
  const organization = demo.users.find((user) => user.organization.sample)?.organization
  const diary = organization && conversationsOf(organization, demo).get('diario')
  const rows = diary ? openSample(diary).rows : []
  const turns = rows.filter(({ role }) => role === 'user').length
  await page.route(`**${ADDRESS}`, (route) => route.fulfill({ json: { messages: rows, cursor: 0, more: false } }))
  await page.locator('textarea').waitFor()

  const [{ opened, whole }] = await Promise.all([
    page.evaluate(measureOpening, { address: ADDRESS, turns }),
    page.locator('a[href="/c/diario"]').click(),
  ])
  return { messages: 2 * turns, [OPENED]: opened, 'from the data to the last rendered message (ms)': whole }
}

await printMedians(measure, { [OPENED]: 500 })
