import { randomUUID } from 'node:crypto'
import type { AuthorizationPage } from '#core/api/commonRecords.ts'
import type { Session } from '../../accounts.ts'
import { type Demo, stateOf } from '../../demo.ts'

export type Consent = {
  /** The service whose page is replaced, such as "Gmail". */
  service: string
  /** Completes the sentence "BRIVOK pide permiso para …". */
  purpose: string
  /** Stores the permission, and returns the portal's address to which the user goes back. */
  allow: () => string
  /** The address to which the user goes back after cancelling. */
  cancelled: string
}

export const openConsents = stateOf((_: Session) => new Map<string, Consent>())

/**
 * Returns the response that starts an authorization. Its page opens only in this session, until the user has decided.
 */
export function startConsent(demo: Demo, session: Session, consent: Consent): AuthorizationPage {
  const ticket = randomUUID()
  openConsents(session, demo).set(ticket, consent)
  return { url: `/api/mail/consent/${ticket}` }
}
