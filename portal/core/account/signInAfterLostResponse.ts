import { apiClient } from '../api/apiClient.ts'

/**
 * Returns a `wasApplied` function for a request that sets a password. If `isDone` confirms that the server has set the
 * password, signs the user in. A sign-in alone proves nothing, because the old password may have been the same.
 */
export const signInAfterLostResponse =
  (isDone: () => Promise<boolean>, username: string, password: string) => async () =>
    (await isDone()) && apiClient.login(username, password)
