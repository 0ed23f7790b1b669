import { expect, test, vi } from 'vitest'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { mobileBrowserSignIn } from './mobileBrowserSignIn.ts'

const WILLING = {
  'GET /api/auth/desktop/status': { poll: true, public_callback: true },
  'POST /api/auth/desktop/poll': { ok: true },
  'GET /api/auth/status': { user: { username: 'ana' } },
}

test.each([
  ['offers no public callback', { 'GET /api/auth/desktop/status': { poll: true } }, 0],
  [
    'responds with 202, but not with "pending"',
    { 'POST /api/auth/desktop/poll': Response.json({}, { status: 202 }) },
    1,
  ],
  ['rejects the poll', { 'POST /api/auth/desktop/poll': Response.json({ ok: true }, { status: 400 }) }, 1],
  ['accepts the poll, but there is no session', { 'GET /api/auth/status': { user: null } }, 1],
])('fails when the server %s', async (_, change, browsersOpened) => {
  fakeServer({ ...WILLING, ...change })
  const openAuth = vi.fn(async () => {})
  const signIn = mobileBrowserSignIn({ origin: 'http://localhost', openAuth, signal: new AbortController().signal })
  await expect(signIn).rejects.toThrow('No pudimos completar el ingreso.')
  expect(openAuth).toHaveBeenCalledTimes(browsersOpened)
})
