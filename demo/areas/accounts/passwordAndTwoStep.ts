import type { RecoveryCodes, TwoStepStatus } from '#core/api/accountRecords.ts'
import type { User } from '../../accounts.ts'
import { type Demo, rejectRequest } from '../../demo.ts'
import { endSessions } from '../../sessions.ts'
import { enableTwoStep, twoStepEnrollment, verifyTwoStepCode } from './secondFactor.ts'
import { createTotpSecret, isValidTotpCode } from './totpCodes.ts'
import { parseTextFields, validatePassword } from './users.ts'

// Never respond with 401 here, because the portal would treat it as a lost session.
const rejectWrongCode = (): never => rejectRequest(400, 'El código no es correcto.')

function checkPassword(user: User, password: string) {
  if (!password || user.password !== password) rejectRequest(400, 'La contraseña actual no es correcta.')
}

export function addPasswordAndTwoStepRoutes(demo: Demo) {
  const pendingKeys = new WeakMap<User, string>()

  demo.api.post('/auth/password', async (c) => {
    const { current, next } = await parseTextFields(c, 'current', 'next')
    const { session } = c.var
    checkPassword(session.user, current)
    session.user.password = validatePassword(next)
    endSessions(demo, session.user, session)
    return c.json({ ok: true })
  })

  demo.api.get('/auth/2fa', (c) => {
    const { user, organization } = c.var.session
    return c.json<TwoStepStatus>({
      enabled: Boolean(user.twoStep),
      org_required: organization.requiresTwoStep ?? false,
      recovery_left: user.twoStep?.recoveryCodes.length ?? 0,
    })
  })

  demo.api.post('/auth/2fa/setup', (c) => {
    const { user } = c.var.session
    if (user.twoStep) rejectRequest(409, 'La verificación en dos pasos ya está activada.')
    const secret = createTotpSecret()
    pendingKeys.set(user, secret)
    return c.json(twoStepEnrollment(user, secret))
  })

  demo.api.post('/auth/2fa/enable', async (c) => {
    const { code } = await parseTextFields(c, 'code')
    const { user } = c.var.session
    const secret = pendingKeys.get(user)
    if (!secret || user.twoStep) rejectRequest(409, 'Ese código QR ya no sirve. Cancelá y empezá de nuevo.')
    if (!isValidTotpCode(secret, code)) rejectWrongCode()
    pendingKeys.delete(user)
    return c.json<RecoveryCodes>({ recovery_codes: enableTwoStep(user, secret) })
  })

  demo.api.post('/auth/2fa/recovery', async (c) => {
    const { code } = await parseTextFields(c, 'code')
    const { user } = c.var.session
    if (!user.twoStep || !verifyTwoStepCode(user, code)) return rejectWrongCode()
    return c.json<RecoveryCodes>({ recovery_codes: enableTwoStep(user, user.twoStep.secret) })
  })

  demo.api.post('/auth/2fa/disable', async (c) => {
    const { password, code } = await parseTextFields(c, 'password', 'code')
    const { user } = c.var.session
    checkPassword(user, password)
    if (!verifyTwoStepCode(user, code)) rejectWrongCode()
    user.twoStep = undefined
    return c.json({ ok: true })
  })
}
