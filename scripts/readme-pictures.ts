// Takes the screenshots for the README from the built portal, on a fixed day of the sample company.
import { join } from 'node:path'
import type { Page } from 'playwright'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'
import { buildIfChanged } from './build.ts'
import { ensureChromium } from './chromium.ts'
import { ROOT } from './folders.ts'

type Picture = { path: string; dark?: boolean; waitUntilReady: (page: Page) => Promise<unknown> }

const PICTURES: Record<string, Picture> = {
  chat: {
    path: '/',
    async waitUntilReady(page) {
      const chat = createChatDriver(page)
      await chat.send('¿Quiénes nos deben facturas vencidas?')
      await chat.transcript.getByRole('table').waitFor()
      await chat.button('Detener').waitFor({ state: 'detached' })
    },
  },
  section: { path: '/s/ventas', waitUntilReady: (page) => page.locator('.recharts-surface').first().waitFor() },
  invoicing: { path: '/facturacion', waitUntilReady: (page) => page.getByText(/^Mostrando \d+ de/).waitFor() },
  treasury: {
    path: '/s/tesoreria',
    dark: true,
    waitUntilReady: (page) => page.locator('.recharts-surface').first().waitFor(),
  },
}

/** The pause before a screenshot, longer than the charts' animation. */
const SETTLE_MS = 2500

ensureChromium()
await buildIfChanged()
for (const [name, { path, dark, waitUntilReady }] of Object.entries(PICTURES)) {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-18', pace: 1, path, dark })
  await waitUntilReady(portal.page)
  await portal.page.mouse.move(0, 0)
  await portal.page.waitForTimeout(SETTLE_MS)
  await portal.page.screenshot({ path: join(ROOT, 'docs', `${name}.png`) })
}
