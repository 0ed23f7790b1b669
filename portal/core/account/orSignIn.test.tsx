import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { failing, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { InvitePage } from './InvitePage.tsx'
import { ResetPage } from './ResetPage.tsx'
import { SetupPage } from './SetupPage.tsx'

const PAGES = {
  setup: { screen: <SetupPage />, route: '/setup', at: '/setup', write: 'POST /api/auth/setup' },
  invite: { screen: <InvitePage />, route: '/invite/:token', at: '/invite/t1', write: 'POST /api/auth/invite/t1' },
  reset: { screen: <ResetPage />, route: '/reset/:token', at: '/reset/t1', write: 'POST /api/auth/reset/t1' },
}

async function send(name: keyof typeof PAGES, answers: Parameters<typeof fakeServer>[0]) {
  const { screen, write, ...place } = PAGES[name]
  const seen = fakeServer({
    'GET /api/auth/status': { user: null, setup_required: true },
    'GET /api/auth/invite/t1': { org: 'Sur', role: 'member' },
    'GET /api/auth/reset/t1': { username: 'ana@demo.test' },
    [write]: failing(500),
    ...answers,
  })
  const { router } = await renderScreen(screen, place)
  const typed = { org: 'Sur', name: 'Ana', username: 'ana@demo.test', password: 'una-clave', repeated: 'una-clave' }
  await expect.poll(() => document.querySelector('form')).toBeTruthy()
  for (const [field, text] of Object.entries(typed)) {
    const box = document.querySelector<HTMLInputElement>(`input[name=${field}]:not([hidden])`)
    if (box) await page.elementLocator(box).fill(text)
  }
  document.forms[0]?.requestSubmit()
  return { router, seen }
}

test.each(['setup', 'invite', 'reset'] as const)(
  'an account that a failing server made all the same is entered from %s',
  async (name) => {
    const { router, seen } = await send(name, { 'POST /api/auth/login': {} })
    await expect.poll(() => router.state.location.pathname).toBe('/')
    expect(seen.at(-1)?.body).toEqual({ username: 'ana@demo.test', password: 'una-clave' })
  },
)

test.each([
  [failing(500), failing(401, 'Clave incorrecta.'), 'No se pudo crear la cuenta'],
  [failing(409, 'Ya existe una cuenta.'), {}, 'Ya existe una cuenta.'],
])('an account that was not made leaves the form, with the reason of its own request', async (setup, login, reason) => {
  const { router } = await send('setup', { 'POST /api/auth/setup': setup, 'POST /api/auth/login': login })
  await expect.element(page.getByRole('alert')).toMatchTextContent(reason)
  expect(router.state.location.pathname).toBe('/setup')
})
