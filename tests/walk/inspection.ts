import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page, Request } from 'playwright'
import type { AreaTexts } from '#locale/translate.ts'
import vocabulary from '#tests/fixtures/text-keys.json' with { type: 'json' }
import { TEST_LIMIT_MS } from '#tests/support/timeouts.ts'
import { findAccessibilityProblems, findSidewaysScrolling, isStillLoading, listTextsOnPage } from './inPage.ts'
import type { ScreenToVisit } from './screenList.ts'

/** Tall, so that widgets that load only when they are visible are included. */
const WIDE = { width: 1440, height: 1800 }
const NARROW = { width: 390, height: 844 }
/** In a tall window, lists load page after page. On a busy machine that takes ten times longer. */
const MAX_LOADING_MS = 0.75 * TEST_LIMIT_MS
/** The source of the accessibility checker, minified because it is sent to every page. */
const AXE = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

const ownKeys = Object.values(
  import.meta.glob<Record<string, AreaTexts>>('../../portal/locale/texts/*.ts', { eager: true }),
)
  .flatMap((module) => Object.values(module))
  .flatMap((area) => Object.keys(area.own ?? {}))
const areas = new Set([...Object.keys(vocabulary), ...ownKeys.map((key) => key.split('.')[0])])
// Finds text keys that are shown instead of their texts. Matches a known area with any name, because the key may be
// misspelled. Does not match addresses and file names.
const RAW_KEY = new RegExp(
  `(?<![\\p{L}\\d_@/.-])(${[...areas].join('|')})\\.(?!(csv|docx?|json|md|pdf|png|txt|xlsx?|xml|zip)\\b)[a-z]\\w+(?![\\w@]|\\.\\w)`,
  'gu',
)

/** Collects what goes wrong on the page. Returns a function that lists the running requests. */
function collectPageErrors(page: Page, findings: Set<string>) {
  const pending = new Set<Request>()
  const describeRequest = (request: Request) =>
    `${request.method()} ${request.url().replace(/^\w+:\/\/localhost:\d+/, '')}`
  page.on('pageerror', (error) => findings.add(`page error: ${error.message}`))
  // An error that an error boundary has caught is only logged.
  page.on('console', (message) => {
    if (message.type() === 'error' && !message.text().startsWith('Failed to load resource'))
      findings.add(`page error: ${message.text().split('\n')[0]}`)
  })
  page.on('request', (request) => pending.add(request))
  page.on('requestfinished', (request) => pending.delete(request))
  page.on('requestfailed', (request) => {
    pending.delete(request)
    const reason = request.failure()?.errorText
    if (reason !== 'net::ERR_ABORTED') findings.add(`failed request: ${describeRequest(request)} (${reason})`)
  })
  page.on('response', (response) => {
    if (response.status() >= 400)
      findings.add(`failed request: ${describeRequest(response.request())} (${response.status()})`)
    if (response.headers()['content-type']?.includes('event-stream')) pending.delete(response.request())
  })
  return () => [...pending].map(describeRequest)
}

/** Opens a screen on a new page and waits until everything has loaded. */
export async function visitScreen(page: Page, { address, pane }: ScreenToVisit) {
  const findings = new Set<string>()
  const runningRequests = collectPageErrors(page, findings)

  /** Waits until nothing is loading. Checks twice, because the rendering of a response may cause the next request. */
  async function waitUntilLoaded() {
    const deadline = Date.now() + MAX_LOADING_MS
    for (let quiet = 0; quiet < 2; ) {
      const waitsFor = (await page.evaluate(isStillLoading))
        ? ['a skeleton or an animation', ...runningRequests()]
        : runningRequests()
      quiet = waitsFor.length ? 0 : quiet + 1
      if (!quiet && Date.now() > deadline)
        throw new Error([`still loading: ${waitsFor.join(', ')}`, ...findings].join('\n'))
    }
  }

  // Load the page again, so that it cannot use texts and data that an earlier screen has fetched.
  await page.goto(address)
  if (pane) {
    await page.getByRole('button', { name: 'Configuración', exact: true }).click()
    await page.getByRole('dialog').getByRole('navigation').getByRole('button', { name: pane, exact: true }).click()
  }
  await waitUntilLoaded()
  const { pathname } = new URL(page.url())
  if (pathname !== address.split('?')[0]) findings.add(`leads away, to ${pathname}`)
  return { findings, settle: waitUntilLoaded }
}

/** Checks a screen in a wide and a narrow window. Returns what is wrong with it. */
export async function inspectScreen(page: Page, screen: ScreenToVisit): Promise<string[]> {
  await page.setViewportSize(WIDE)
  const { findings, settle } = await visitScreen(page, screen)
  const title = await page.title()
  if (!title.endsWith(' | BRIVOK AI')) findings.add(`no title of its own: ${title}`)

  async function checkContent(withContrast: boolean) {
    for (const text of await page.evaluate(listTextsOnPage))
      for (const [key] of text.matchAll(RAW_KEY)) findings.add(`raw text key: ${key}`)
    for (const finding of await page.evaluate(findAccessibilityProblems, withContrast)) findings.add(finding)
  }

  await page.evaluate(AXE)
  await checkContent(true)

  await page.setViewportSize(NARROW)
  await settle()
  // The colors are the same as in the wide window, and checking them takes most of the time.
  await checkContent(false)
  for (const finding of await page.evaluate(findSidewaysScrolling)) findings.add(`at ${NARROW.width} px it ${finding}`)
  return [...findings]
}
