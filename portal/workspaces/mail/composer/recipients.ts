import { createSearchMatcher } from '#base/text.ts'
import type { MailContact } from '#core/api/outgoingMailRecords.ts'
import { splitAddresses } from '#messages/mailForm.ts'

const MAX_SUGGESTIONS = 5

const lastTypedAddress = (text: string) => (text.split(/[;,]/).at(-1) ?? '').trim().toLowerCase()

export function suggestRecipients(text: string, contacts: MailContact[]): MailContact[] {
  const matches = createSearchMatcher(lastTypedAddress(text))
  const taken = new Set(splitAddresses(text.toLowerCase()))
  return contacts
    .filter(({ email }) => !taken.has(email.toLowerCase()))
    .filter(({ email, name }) => matches(email, name))
    .slice(0, MAX_SUGGESTIONS)
}

/** Adds the suggested address. It replaces the last typed address, unless that is already the address of a contact. */
export function addSuggestedRecipient(text: string, address: string, contacts: MailContact[]): string {
  const lastAddress = lastTypedAddress(text)
  const isIncomplete = lastAddress && !contacts.some(({ email }) => email.toLowerCase() === lastAddress)
  const kept = splitAddresses(text).slice(0, isIncomplete ? -1 : undefined)
  return (kept.includes(address) ? kept : [...kept, address]).join(', ')
}
