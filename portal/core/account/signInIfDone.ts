import { apiClient } from '../api/apiClient.ts'

/**
 * Whether the account's password was set although the answer was lost: then it opens the session. Without asking `isDone`
 * first, an old password could open an old account, and the link would seem to have been used.
 */
export const signInIfDone = (isDone: () => Promise<boolean>, username: string, password: string) => async () =>
  (await isDone()) && apiClient.login(username, password)
