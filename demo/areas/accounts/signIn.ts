import type { RecoveryCodes, SignInResponse, TwoFactorPending } from '#core/api/accountRecords.ts'
import { MINUTE_MS } from '#locale/calendar.ts'
import type { User } from '../../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../../demo.ts'
import { openSession } from '../../sessions.ts'
import { enableTwoStep, requiredSecondStep, twoStepEnrollment, verifyTwoStepCode } from './secondFactor.ts'
import { createUserTokenStore } from './tokenStore.ts'
import { createTotpSecret, isValidTotpCode } from './totpCodes.ts'
import { findUser, parseTextFields, requireAdminSession } from './users.ts'

const MAX_ATTEMPTS = 5

/** A sign-in that still needs its second step. */
type Challenge = { user: User; secret: string; attemptsLeft: number }

const challengesOf = statePerOwner((demo: Demo) => createUserTokenStore<Challenge>(demo, 10 * MINUTE_MS))

/** Opens a session for a user who has proved their identity, unless a second step is required. */
export function continueSignIn(demo: Demo, c: DemoContext, user: User) {
  const kind = requiredSecondStep(user)
  if (!kind) {
    openSession(demo, c, user)
    return c.json({ ok: true })
  }
  const newChallenge = { user, secret: createTotpSecret(), attemptsLeft: MAX_ATTEMPTS }
  return c.json<SignInResponse>({ two_factor: { kind, challenge: challengesOf(demo, demo).issue(newChallenge) } })
}

export function addSignInRoutes(demo: Demo) {
  const challenges = challengesOf(demo, demo)

  function findOpenChallenge(token: string, kind: TwoFactorPending['kind']): Challenge {
    const found = challenges.find(token)
    const open = found?.attemptsLeft && requiredSecondStep(found.user) === kind
    return open ? found : rejectRequest(401, 'El ingreso venció. Volvé y escribí tu contraseña de nuevo.')
  }

  async function finishChallenge(c: DemoContext, kind: TwoFactorPending['kind']): Promise<Challenge> {
    const { challenge: token, code } = await parseTextFields(c, 'challenge', 'code')
    const challenge = findOpenChallenge(token, kind)
    challenge.attemptsLeft -= 1
    const passed = kind === 'login' ? verifyTwoStepCode(challenge.user, code) : isValidTotpCode(challenge.secret, code)
    if (!passed) rejectRequest(401, 'El código no es correcto.')
    challenges.remove(token)
    openSession(demo, c, challenge.user)
    return challenge
  }

  demo.openApi.post('/auth/login', async (c) => {
    const { username, password } = await parseTextFields(c, 'username', 'password')
    const user = findUser(demo, username)
    if (!password || user?.password !== password) rejectRequest(401, 'El correo o la contraseña no son correctos.')
    if (user.unverified) rejectRequest(403, 'Antes de ingresar, confirmá tu correo con el enlace que te enviamos.')
    return continueSignIn(demo, c, user)
  })

  demo.openApi.post('/auth/2fa/challenge', async (c) => {
    await finishChallenge(c, 'login')
    return c.json({ ok: true })
  })

  demo.openApi.post('/auth/2fa/enroll/start', async (c) => {
    const { user, secret } = findOpenChallenge((await parseTextFields(c, 'challenge')).challenge, 'enroll')
    return c.json(twoStepEnrollment(user, secret))
  })

  demo.openApi.post('/auth/2fa/enroll/confirm', async (c) => {
    const { user, secret } = await finishChallenge(c, 'enroll')
    return c.json<RecoveryCodes>({ recovery_codes: enableTwoStep(user, secret) })
  })

  demo.api.put('/auth/2fa/org', async (c) => {
    requireAdminSession(c).organization.requiresTwoStep = (await c.req.json<{ required?: unknown }>()).required === true
    return c.json({ ok: true })
  })
}
