import { asRecord, asText } from '#base/values.ts'

/** A customer's current account in one currency. */
export type LinkedAccount = { id: string; name: string; currency: string }

/** The router's state for a link that opens it in the workspace of the current accounts. */
export const accountLinkState = (account: LinkedAccount) => ({ account })

/** What such a link has asked for; nothing after any other way there. */
export function readAccountLink(state: unknown): LinkedAccount | undefined {
  const { id, name, currency } = asRecord(asRecord(state).account)
  return id ? { id: asText(id), name: asText(name), currency: asText(currency) } : undefined
}
