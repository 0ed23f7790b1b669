// Measures the first visit with an empty cache, on a processor four times slower than this one.
import { gzipSync } from 'node:zlib'
import { request } from 'playwright'
import { DEMO_PASSWORD } from '#demo/accounts.ts'
import { openPortal, type Portal, type PortalOptions } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'

/** Creates the link without the browser, which must not have a session. */
async function createCustomerLink({ origin }: Portal) {
  await using office = await request.newContext({ baseURL: origin })
  await office.post('/api/auth/login', { data: { username: 'admin@demo.test', password: DEMO_PASSWORD } })
  const data = { aliasCobro: 'cruz.del.sur', diasVigencia: 1 }
  const { enlaces } = await (await office.get('/api/portal/enlaces')).json()
  const created = await office.post('/api/portal/enlaces', { data: { ...data, ...enlaces[0] } })
  return (await created.json()).rutaPublica as string
}

async function measureFirstVisit(path: string | typeof createCustomerLink, usable: string, as?: PortalOptions['as']) {
  await using portal = await openPortal({ as, path: null })
  const { page, context } = portal
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript(
    ({ usable, signedIn }) => {
      if (signedIn) localStorage.setItem('brivok.session-hint', '1')
      const markWhenUsable = () =>
        document.querySelector(usable) ? performance.mark('usable') : requestAnimationFrame(markWhenUsable)
      markWhenUsable()
    },
    { usable, signedIn: Boolean(as) },
  )
  await page.goto(typeof path === 'string' ? path : await path(portal))
  await page.waitForFunction(() => performance.getEntriesByName('usable').length > 0, null, { polling: 250 })
  const { ms, scripts } = await page.evaluate(() => {
    const ms = performance.getEntriesByName('usable')[0]?.startTime ?? Number.NaN
    const fetched = performance.getEntriesByType('resource').filter((entry) => entry.startTime < ms)
    return { ms, scripts: fetched.map(({ name }) => name).filter((name) => name.endsWith('.js')) }
  })
  let bytes = 0
  for (const script of new Set(scripts)) bytes += gzipSync(await (await fetch(script)).arrayBuffer()).length
  return { ms, kilobytes: bytes / 1000 }
}

await printMedians(
  async () => {
    const signIn = await measureFirstVisit('/login', 'input[type=password]')
    const letter = await measureFirstVisit(createCustomerLink, 'main form')
    const chat = await measureFirstVisit('/', 'main textarea', 'admin')
    return {
      'sign-in page: JavaScript, KB gzip': signIn.kilobytes,
      'sign-in page: usable after, ms': signIn.ms,
      'public client portal: JavaScript, KB gzip': letter.kilobytes,
      'public client portal: usable after, ms': letter.ms,
      'first signed-in screen: JavaScript, KB gzip': chat.kilobytes,
      'first signed-in screen: usable after, ms': chat.ms,
    }
  },
  {
    'sign-in page: JavaScript, KB gzip': 170,
    'sign-in page: usable after, ms': 800,
    'first signed-in screen: JavaScript, KB gzip': 282,
    'first signed-in screen: usable after, ms': 1200,
  },
)
