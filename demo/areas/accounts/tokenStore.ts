import { randomBytes } from 'node:crypto'
import type { User } from '../../accounts.ts'
import type { Demo } from '../../demo.ts'

/**
 * Creates a store that issues secret tokens, such as those in links, and finds the value of a token until it expires.
 * If a token is valid only once, the caller has to remove it after use.
 */
export function createTokenStore<Value>(demo: Demo, lifetimeMs: number) {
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
    remove: (token: string) => void tickets.delete(token),
    /** Removes every token that stands for this value. */
    removeAllFor(value: Value) {
      for (const [token, ticket] of tickets) if (ticket.value === value) tickets.delete(token)
    },
  }
}

/**
 * Creates a store whose tokens stop working when their user gets a new password. Otherwise a stranger whom the user
 * wants to keep out could still come back with one.
 */
export function createUserTokenStore<Value extends { user: User }>(demo: Demo, lifetimeMs: number) {
  const { issue, find, remove } = createTokenStore<Value & { password: string }>(demo, lifetimeMs)
  return {
    issue: (value: Value, token?: string) => issue({ ...value, password: value.user.password }, token),
    find(token: string): Value | undefined {
      const value = find(token)
      return value?.password === value?.user.password ? value : undefined
    },
    remove,
  }
}

/** Returns a random token of 43 characters. The pages for e-mail preferences and WhatsApp accept no other length. */
export const newToken = () => randomBytes(32).toString('base64url')
