import { randomBytes } from 'node:crypto'
import type { TwoFactorEnrollment, TwoFactorPending } from '#core/api/accountRecords.ts'
import type { User } from '../../accounts.ts'
import { qrCodeDataUrl } from '../../qrCodeDataUrl.ts'
import { isValidTotpCode } from './totpCodes.ts'

/** Returns the step that is still required after the correct password. */
export function requiredSecondStep(user: User): TwoFactorPending['kind'] | undefined {
  if (user.twoStep) return 'login'
  return user.organization.requiresTwoStep ? 'enroll' : undefined
}

export function twoStepEnrollment({ username }: User, secret: string): TwoFactorEnrollment {
  return {
    qr: qrCodeDataUrl(`otpauth://totp/BRIVOK:${encodeURIComponent(username)}?secret=${secret}&issuer=BRIVOK`),
    secret,
  }
}

/** Turns on the second step, and returns the recovery codes. */
export function enableTwoStep(user: User, secret: string): string[] {
  const recoveryCodes = Array.from({ length: 8 }, () => randomBytes(5).toString('hex').replace(/^.{5}/, '$&-'))
  user.twoStep = { secret, recoveryCodes }
  return recoveryCodes
}

/** Checks the code of the second step. A recovery code can be used only once. */
export function verifyTwoStepCode({ twoStep }: User, code: string): boolean {
  if (!twoStep) return false
  const index = twoStep.recoveryCodes.indexOf(code.trim().toLowerCase())
  if (index >= 0) twoStep.recoveryCodes.splice(index, 1)
  return index >= 0 || isValidTotpCode(twoStep.secret, code)
}
