// A first visit with an empty cache, on a processor four times slower than this one.
import { gzipSync } from 'node:zlib'
import { openPortal, type PortalOptions } from '#tests/support/portal.ts'
import { report } from './measure.ts'

async function firstVisit(path: string, usable: string, as?: PortalOptions['as']) {
  await using portal = await openPortal({ as, path: null })
  const { page, context } = portal
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript(
    ({ usable, signedIn }) => {
      if (signedIn) localStorage.setItem('brivok.session-hint', '1')
      const look = () => (document.querySelector(usable) ? performance.mark('usable') : requestAnimationFrame(look))
      look()
    },
    { usable, signedIn: Boolean(as) },
  )
  await page.goto(path)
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

await report(
  async () => {
    const signIn = await firstVisit('/login', 'input[type=password]')
    const chat = await firstVisit('/', 'main textarea', 'admin')
    return {
      'sign-in page: JavaScript, KB gzip': signIn.kilobytes,
      'sign-in page: usable after, ms': signIn.ms,
      'first signed-in screen: JavaScript, KB gzip': chat.kilobytes,
      'first signed-in screen: usable after, ms': chat.ms,
    }
  },
  {
    'sign-in page: JavaScript, KB gzip': 180,
    'sign-in page: usable after, ms': 800,
    'first signed-in screen: JavaScript, KB gzip': 280,
    'first signed-in screen: usable after, ms': 1200,
  },
)
