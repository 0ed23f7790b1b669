import { randomUUID } from 'node:crypto'
import type { AuthorizationPage } from '#core/api/commonRecords.ts'
import type { Session } from '../../accounts.ts'
import { type Demo, statePerOwner } from '../../demo.ts'

export type Consent = {
  /** The name of the service to connect, such as "Gmail". */
  service: string
  /** Completes the sentence "BRIVOK pide permiso para …". */
  purpose: string
  /** Stores the permission, and returns the portal's address to which the user goes back. */
  allow: () => string
  /** The address to which the user goes back after cancelling. */
  cancelled: string
}

export const pendingConsentsOf = statePerOwner((_: Session) => new Map<string, Consent>())

/**
 * Returns the address of a consent page. The page opens only in this session, and only until the user has decided.
 */
export function createConsentPage(demo: Demo, session: Session, consent: Consent): AuthorizationPage {
  const ticket = randomUUID()
  pendingConsentsOf(session, demo).set(ticket, consent)
  return { url: `/api/mail/consent/${ticket}` }
}
