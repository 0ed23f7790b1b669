import { apiClient } from '../api/apiClient.ts'

/**
 * Returns a `wasApplied` that signs in if the server has set the password although its response was lost. `isDone` must
 * be checked first: otherwise an old password could open an old account, and the link would seem to be used.
 */
export const signInIfDone = (isDone: () => Promise<boolean>, username: string, password: string) => async () =>
  (await isDone()) && apiClient.login(username, password)
