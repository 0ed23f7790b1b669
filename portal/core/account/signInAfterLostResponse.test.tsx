import { describe, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { InvitePage } from './InvitePage.tsx'
import { ResetPage } from './ResetPage.tsx'
import { SetupPage } from './SetupPage.tsx'

const PAGES = {
  setup: { screen: <SetupPage />, route: '/setup', at: '/setup', write: 'POST /api/auth/setup' },
  invite: { screen: <InvitePage />, route: '/invite/:token', at: '/invite/t1', write: 'POST /api/auth/invite/t1' },
  reset: { screen: <ResetPage />, route: '/reset/:token', at: '/reset/t1', write: 'POST /api/auth/reset/t1' },
}

type Responses = Parameters<typeof fakeServer>[0]

/** Submits the form to a server that responds with an error. With `done`, the server has done the work all the same. */
async function send(name: keyof typeof PAGES, done: boolean, responses: Responses) {
  const { screen, write, ...place } = PAGES[name]
  let sent = false
  const unlessDone = (before: unknown, after: unknown) => () => (sent && done ? after : before)
  const requests = fakeServer({
    'GET /api/auth/status': unlessDone({ user: null, setup_required: true }, { user: null }),
    'GET /api/auth/invite/t1': unlessDone({ org: 'Sur', role: 'member' }, errorResponse(404)()),
    'GET /api/auth/reset/t1': unlessDone({ username: 'ana@demo.test' }, errorResponse(404)()),
    [write]: () => {
      sent = true
      return errorResponse(500)()
    },
    ...responses,
  })
  const { router } = await renderScreen(screen, place)
  const typed = { org: 'Sur', name: 'Ana', username: 'ana@demo.test', password: 'una-clave', repeated: 'una-clave' }
  await expect.poll(() => document.querySelector('form')).toBeTruthy()
  for (const [field, text] of Object.entries(typed)) {
    const box = document.querySelector<HTMLInputElement>(`input[name=${field}]:not([hidden])`)
    if (box) await page.elementLocator(box).fill(text)
  }
  document.forms[0]?.requestSubmit()
  return { router, requests }
}

const ENTERS = { 'POST /api/auth/login': {} }

describe.each(['setup', 'invite', 'reset'] as const)('when the server fails, %s', (name) => {
  test('signs in if the work was done all the same', async () => {
    const { router, requests } = await send(name, true, ENTERS)
    await expect.poll(() => router.state.location.pathname).toBe('/')
    expect(requests.at(-1)?.body).toEqual({ username: 'ana@demo.test', password: 'una-clave' })
  })

  test('keeps the form and does not try to sign in if the work was not done', async () => {
    const { router, requests } = await send(name, false, ENTERS)
    await expect.element(page.getByRole('alert')).toMatchTextContent(/^No se pudo/)
    expect(router.state.location.pathname).toBe(PAGES[name].at)
    expect(requests.some(({ path }) => path === '/api/auth/login')).toBe(false)
  })
})

test.each([
  [{ 'POST /api/auth/login': errorResponse(401, 'Clave incorrecta.') }, 'No se pudo crear la cuenta'],
  [{ ...ENTERS, 'POST /api/auth/setup': errorResponse(409, 'Ya existe una cuenta.') }, 'Ya existe una cuenta.'],
])('if the account does not open, the form stays and shows the error of its own request', async (responses, reason) => {
  const { router } = await send('setup', true, responses)
  await expect.element(page.getByRole('alert')).toMatchTextContent(reason)
  expect(router.state.location.pathname).toBe('/setup')
})

test.each(['invite', 'reset'] as const)('if %s still needs a second step, the user has to sign in', async (name) => {
  const { router } = await send(name, true, {
    [PAGES[name].write]: { two_factor: { kind: 'enroll', challenge: 'c' } },
  })
  await expect.poll(() => router.state.location.pathname).toBe('/login')
})
