import { apiClient } from '../api/apiClient.ts'

/**
 * Returns a `wasApplied` that signs in if the server has set the password although its response was lost. Only `isDone`
 * proves that. A successful sign-in does not, because the account may have had the same password before.
 */
export const signInIfDone = (isDone: () => Promise<boolean>, username: string, password: string) => async () =>
  (await isDone()) && apiClient.login(username, password)
