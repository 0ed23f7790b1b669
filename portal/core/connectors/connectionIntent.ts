import { sessionStore } from '#base/storage.ts'
import { asRecord } from '#base/values.ts'
import { CONNECTION_INTENT_KEY } from '../session.ts'
import { type Connector, connectorBySlug } from './catalog.ts'

/**
 * How long the chosen connector is remembered: long enough to sign up, but too short to affect a later sign-in in this
 * tab.
 */
const LIFE_MS = 20 * 60_000

/** Stores the connector that a visitor chooses before signing in. Returns whether it could be stored. */
export function rememberConnection(slug: string, storage = sessionStore, now = Date.now()): boolean {
  if (!connectorBySlug(slug)?.target) return false
  return storage.setJson(CONNECTION_INTENT_KEY, { slug, expires: now + LIFE_MS })
}

/** Returns the connector that the visitor has chosen before signing in, and forgets the choice. */
export function takeConnection(storage = sessionStore, now = Date.now()): Connector | undefined {
  const { slug, expires } = asRecord(storage.getJson(CONNECTION_INTENT_KEY))
  storage.remove(CONNECTION_INTENT_KEY)
  if (typeof expires !== 'number' || expires <= now || expires > now + LIFE_MS) return undefined
  const connector = connectorBySlug(slug)
  return connector?.target && connector
}
