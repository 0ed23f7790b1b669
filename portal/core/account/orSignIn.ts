import { apiClient } from '../api/apiClient.ts'
import { isOutage } from '../api/errors.ts'
import { withTimeout } from '../api/timing.ts'

/** The person waits meanwhile, and a server that is gone would be asked for half a minute. */
const LONGEST_LOOK_MS = 5000

/**
 * For the `catch` of a write that sets an account's password and signs in. After an outage it may have been done, and a
 * second try would be refused. `isDone` asks the server; then the password that was typed opens the session. Without
 * asking, an old password could open an old account, and the link would seem to have been used.
 */
export const orSignIn =
  (username: string, password: string, isDone: () => Promise<boolean>) => async (failure: unknown) => {
    if (!isOutage(failure) || !(await withTimeout(isDone, null, LONGEST_LOOK_MS).catch(() => false))) throw failure
    return apiClient.login(username, password).catch(() => {
      throw failure
    })
  }
