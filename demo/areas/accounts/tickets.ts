import { randomBytes } from 'node:crypto'
import type { Demo } from '../../demo.ts'

/** Secret tokens that each stand for something until they expire or are spent. */
export function createTickets<Value>(demo: Demo, lifetimeMs: number) {
  const tickets = new Map<string, { value: Value; expiresAt: number }>()
  return {
    issue(value: Value, token = randomBytes(24).toString('base64url')): string {
      tickets.set(token, { value, expiresAt: demo.now() + lifetimeMs })
      return token
    },
    find(token: string): Value | undefined {
      const ticket = tickets.get(token)
      return ticket && ticket.expiresAt > demo.now() ? ticket.value : undefined
    },
    open: () => [...tickets.values()].filter(({ expiresAt }) => expiresAt > demo.now()),
    spend: (token: string) => void tickets.delete(token),
    /** Spends every token that stands for this value. */
    revoke(value: Value) {
      for (const [token, ticket] of tickets) if (ticket.value === value) tickets.delete(token)
    },
  }
}

/** Unguessable, and of the 43 characters that the pages for e-mail preferences and WhatsApp expect in their links. */
export const newToken = () => randomBytes(32).toString('base64url')
