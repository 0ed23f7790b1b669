import { asRecord, asText } from '#base/values.ts'

/** A customer's current account in one currency. */
export type LinkedAccount = { id: string; name: string; currency: string }

/** Returns the router state for a link that opens this account in the current accounts workspace. */
export const accountLinkState = (account: LinkedAccount) => ({ account })

/** Returns the account from the router state. Undefined if the user did not come from such a link. */
export function readAccountLink(state: unknown): LinkedAccount | undefined {
  const { id, name, currency } = asRecord(asRecord(state).account)
  return id ? { id: asText(id), name: asText(name), currency: asText(currency) } : undefined
}
