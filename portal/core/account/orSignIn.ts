import { apiClient } from '../api/apiClient.ts'
import { isOutage } from '../api/errors.ts'

/**
 * For the `catch` of a write that sets an account's password and signs in. The server may have failed after the work,
 * and would refuse a second try; the password that was typed then opens the session all the same.
 */
export const orSignIn = (username: string, password: string) => (failure: unknown) => {
  if (!isOutage(failure)) throw failure
  return apiClient.login(username, password).catch(() => {
    throw failure
  })
}
