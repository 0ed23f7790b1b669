import { createHash } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import { DEMO_PASSWORD } from '../../accounts.ts'
import { createDemoApp } from '../../app.ts'
import { computeTotpCode } from './totpCodes.ts'

async function startServer() {
  const { app, demo } = await createDemoApp()
  function createVisitor() {
    let cookie = ''
    return async (path: string, body?: object, method = body ? 'POST' : 'GET') => {
      const response = await app.request(`/api/auth${path}`, {
        method,
        headers: { cookie },
        body: JSON.stringify(body),
      })
      cookie = response.headers.get('set-cookie')?.split(';')[0] ?? cookie
      return { status: response.status, ...(await response.json()) }
    }
  }
  return { demo, createVisitor }
}

const credentials = (name: string) => ({ username: `${name}@demo.test`, password: DEMO_PASSWORD })

test.each([
  [59, '287082'],
  [1_111_111_109, '081804'],
  [20_000_000_000, '353130'],
])('the code at second %i is the one that RFC 6238 lists', (second, code) => {
  expect(computeTotpCode('GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ', second * 1000)).toBe(code)
})

test('the second step cannot be skipped, replaced or guessed by trying, and each recovery code works only once', async () => {
  const { demo, createVisitor } = await startServer()
  const secret = 'A'.repeat(32)
  Object.assign(demo.users[0] ?? {}, { twoStep: { secret, recoveryCodes: ['aaaaa-bbbbb'] } })
  const ask = createVisitor()
  const begin = async () => (await ask('/login', credentials('admin'))).two_factor.challenge
  const sendCode = async (challenge: string, code: string) => (await ask('/2fa/challenge', { challenge, code })).status

  const challenge = await begin()
  expect((await ask('/me')).status).toBe(401)
  expect((await ask('/2fa/enroll/start', { challenge })).status).toBe(401)
  for (let attempt = 0; attempt < 5; attempt += 1) await sendCode(challenge, 'wrong')
  expect(await sendCode(challenge, computeTotpCode(secret))).toBe(401)

  expect(await sendCode(await begin(), 'aaaaa-bbbbb')).toBe(200)
  expect(await sendCode(await begin(), 'aaaaa-bbbbb')).toBe(401)
})

test('a program that lost the response can still fetch its session for a minute, and signs out of the browser too', async () => {
  const { demo, createVisitor } = await startServer()
  const [browser, program] = [createVisitor(), createVisitor()]
  await browser('/login', credentials('admin'))
  const redirect_uri = 'http://localhost/auth/callback'
  const code_challenge = createHash('sha256').update('verifier').digest('base64url')
  await browser('/desktop/authorize', { redirect_uri, state: 's'.repeat(43), code_challenge })
  const poll = async () => (await program('/desktop/poll', { code_verifier: 'verifier', redirect_uri })).status
  await poll()
  const { size } = demo.sessions
  expect([await poll(), demo.sessions.size]).toEqual([200, size])
  expect((await program('/me')).username).toBe('admin@demo.test')
  const later = demo.now() + 60_000
  vi.spyOn(demo, 'now').mockReturnValue(later)
  expect(await poll()).toBe(202)

  await program('/logout', {})
  expect((await browser('/me')).status).toBe(401)
})

test('only an administrator can create a password reset link, only for their own team, and using it ends earlier sessions and links', async () => {
  const { demo, createVisitor } = await startServer()
  const [admin, member] = [createVisitor(), createVisitor()]
  await admin('/login', credentials('admin'))
  await member('/login', credentials('ventas'))
  expect((await member('/resets', credentials('admin'))).status).toBe(403)
  expect((await admin('/resets', credentials('contador'))).status).toBe(404)

  const { token: earlier } = await admin('/resets', credentials('ventas'))
  const { token } = await admin('/resets', credentials('ventas'))
  expect((await createVisitor()(`/reset/${token}`, { password: 'corta' })).status).toBe(400)
  expect((await createVisitor()(`/reset/${token}`, { password: 'clave-nueva' })).status).toBe(200)
  expect((await member('/me')).status).toBe(401)
  expect((await createVisitor()(`/reset/${earlier}`)).status).toBe(404)

  // An administrator with an unconfirmed address may be a stranger, who must not stay when its owner signs in.
  Object.assign(demo.users[0] ?? {}, { unverified: true })
  expect((await admin('/resets', credentials('admin'))).status).toBe(403)
  expect((await admin('/invites', { role: 'admin' })).status).toBe(403)
})
