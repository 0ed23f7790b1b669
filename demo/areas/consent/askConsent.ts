import { randomUUID } from 'node:crypto'
import type { AuthorizationPage } from '#core/api/commonRecords.ts'
import type { Session } from '../../accounts.ts'
import { type Demo, stateOf } from '../../demo.ts'

export type Consent = {
  /** Whose page this stands in for: "Gmail". */
  service: string
  /** Ends the sentence "BRIVOK pide permiso para …". */
  purpose: string
  /** Records the permission, and gives the portal's address to which the user returns. */
  allow: () => string
  /** Where the user returns without having given it. */
  cancelled: string
}

export const openConsents = stateOf((_: Session) => new Map<string, Consent>())

/** The answer of a route that starts an authorisation. Only this session can open the page, and it decides once. */
export function askConsent(demo: Demo, session: Session, consent: Consent): AuthorizationPage {
  const ticket = randomUUID()
  openConsents(session, demo).set(ticket, consent)
  return { url: `/api/mail/consent/${ticket}` }
}
