import { expect, test } from 'vitest'
import { openPortal, type Portal } from '#tests/support/portal.ts'
import type { Batch } from '../../portal/site/metrics/measurement.ts'
import { readSiteSettings } from '../../portal/site/siteSettings.ts'

const { siteDomain } = readSiteSettings(process.env)
const SITE = `http://www.${siteDomain}`
const HOUR_MS = 3_600_000
const LINKS = {
  '/Registro': 'signup',
  '/descargar/windows': 'download',
  '/#contacto': 'contact',
  'https://wa.me/5491155550142': 'whatsapp',
  '/blog': 'product',
  [`https://not${siteDomain}/`]: 'other',
}
const PAGE = `<!doctype html><meta charset="utf-8">${'<script src="/gallimantra-metrics.js"></script>'.repeat(2)}
  <body style="height: 5000px" onclick="event.preventDefault()">
  ${Object.keys(LINKS).map((address) => `<a href="${address}"><b>link</b></a>`)}<form><input required></form>`

/** Opens a page of another site that includes the script twice, in a browser that does not look automated. */
async function visitSite({ page, origin }: Portal, traits: object = {}) {
  const batches: Batch[] = []
  await page.addInitScript(
    (all) => {
      for (const [name, value] of Object.entries(all)) Object.defineProperty(navigator, name, { value })
    },
    { webdriver: false, ...traits },
  )
  await page.route(`${SITE}/**`, async (route) => {
    const { pathname } = new URL(route.request().url())
    if (pathname.endsWith('.js')) return route.fulfill({ response: await route.fetch({ url: origin + pathname }) })
    if (pathname === '/__metrics/event') batches.push(route.request().postDataJSON())
    return route.fulfill({ contentType: 'text/html', body: PAGE })
  })
  await page.goto(`${SITE}/precios?utm_source=a|b`)
  return {
    batches,
    /** Clicks, types, scrolls and opens another page. Returns the events up to the view of that page. */
    async browse(next: string) {
      const before = batches.flatMap(({ events }) => events).length
      for (const link of await page.getByRole('link').all()) await link.click()
      await page.getByRole('textbox').focus()
      await page.evaluate(async (path) => {
        scrollTo(0, 5000)
        await new Promise((scrolled) => addEventListener('scroll', scrolled))
        history.replaceState(null, '', '?only=query')
        history.pushState(null, '', path)
        window.gallimantraMetrics?.flush()
      }, next)
      const events = () => batches.flatMap(({ events }) => events).slice(before)
      await expect.poll(() => events().at(-1)?.path).toBe(next)
      return events()
    },
  }
}

const entryCookie = async ({ context }: Portal) =>
  (await context.cookies()).find(({ name }) => name === 'gallimantra_entry')

test('clicks, scrolling and time are measured only between the consent and its withdrawal', async () => {
  await using portal = await openPortal({ path: null })
  const { page } = portal
  const { batches, browse } = await visitSite(portal)
  await page.clock.setSystemTime(Date.now() + HOUR_MS)
  await page.getByRole('button', { name: 'Aceptar medición' }).click()
  await expect.poll(() => batches.at(-1)?.essential).toBe(false)
  expect(new Set(batches.flatMap(({ events }) => events.map(({ id }) => id))).size).toBe(1)

  const events = await browse('/otra')
  const eventsOfKind = (kind: string) => events.filter((event) => event.kind === kind)
  expect(eventsOfKind('click').map(({ action }) => action)).toEqual(Object.values(LINKS))
  expect(eventsOfKind('scroll').map(({ value }) => value)).toEqual([25, 50, 75, 100])
  expect(eventsOfKind('form_start')).toHaveLength(1)
  expect(eventsOfKind('engagement')[0]?.path).toBe('/precios')
  expect(eventsOfKind('engagement')[0]?.value).toBeLessThan(HOUR_MS / 2)
  expect(eventsOfKind('pageview')).toHaveLength(1)
  expect((await entryCookie(portal))?.expires).toBeGreaterThan(0)

  batches.length = 0
  await page.evaluate(() => {
    document.querySelector('a')?.click()
    window.gallimantraMetrics?.preferences()
    window.gallimantraMetrics?.flush()
    document.querySelector<HTMLElement>('[aria-label^=Cerrar]')?.click()
  })
  await expect.poll(() => batches).toMatchObject([{ essential: true, events: [{ kind: 'pageview' }] }])
  expect(await entryCookie(portal)).toMatchObject({
    value: encodeURIComponent(`www.${siteDomain}|/precios|ab||`),
    domain: `.${siteDomain}`,
    expires: -1,
  })
})

test('declining in another tab ends the measurement in this one', async () => {
  await using portal = await openPortal({ path: null })
  const choose = (value: string) => portal.context.addCookies([{ name: 'gallimantra_measure', value, url: SITE }])
  await choose('all')
  const { browse } = await visitSite(portal)
  await choose('essential')
  expect((await browse('/otra')).filter(({ kind }) => kind !== 'pageview')).toEqual([])
})

test.each([
  ['an undecided visitor', {}, '', 1],
  ['Do Not Track, whatever was accepted', { doNotTrack: '1' }, 'all', 0],
  ['Global Privacy Control', { globalPrivacyControl: true }, '', 0],
])('only essential page views are sent for %s', async (_, traits, choice, banners) => {
  await using portal = await openPortal({ path: null })
  await portal.context.addCookies([{ name: 'gallimantra_measure', value: choice, url: SITE }])
  const { batches, browse } = await visitSite(portal, traits)
  await browse('/otra')
  expect(batches.flatMap(({ events }) => events.map(({ kind }) => kind))).toEqual(['pageview', 'pageview'])
  expect(batches.every(({ essential }) => essential)).toBe(true)
  expect(await portal.page.getByRole('region', { name: 'Medición de nuestros sitios' }).count()).toBe(banners)
  expect((await entryCookie(portal))?.expires).toBe(-1)
})
