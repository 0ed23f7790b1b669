import { accountCalls } from './accounts.ts'
import { sessionCalls } from './session.ts'

/** One method for each endpoint of the server. Each family stands in a file of its own, beside its record types. */
export const apiClient = {
  ...sessionCalls,
  ...accountCalls,
}
