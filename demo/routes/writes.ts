// Protects a write against outdated data and against happening twice.
import type { Organization } from '../accounts.ts'
import { rejectRequest } from '../demo.ts'

/** Responds with 409 if the record has changed since the version that the user edited. */
export function requireCurrentVersion({ version }: { version: number }, sentVersion: unknown) {
  if (String(sentVersion) !== String(version)) {
    rejectRequest(409, 'Alguien cambió estos datos mientras los tenías abiertos. Actualizá y volvé a intentar.')
  }
}

const results = new WeakMap<Organization, Map<unknown, unknown>>()

/**
 * Runs `createResult` once for each request key. A repeated request with the same key gets the first result, even while
 * that is still being created. An error is not stored, so the corrected form can be sent with the same key. Without a
 * key, `createResult` always runs.
 */
export function runOnce<Result>(organization: Organization, requestKey: unknown, createResult: () => Result): Result {
  if (!requestKey) return createResult()
  const known = results.get(organization) ?? new Map<unknown, unknown>()
  results.set(organization, known)
  if (known.has(requestKey)) return known.get(requestKey) as Result
  const result = createResult()
  known.set(requestKey, result)
  if (result instanceof Promise) result.catch(() => known.delete(requestKey))
  return result
}
