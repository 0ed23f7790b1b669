// What keeps a write from being based on an old reading, and from happening twice.
import type { Organisation } from '../accounts.ts'
import { refuse } from '../demo.ts'

/** A 409 unless the change was made from the version that the record still has. */
export function checkVersion({ version }: { version: number }, sent: unknown) {
  if (String(sent) !== String(version)) {
    refuse(409, 'Alguien cambió estos datos mientras los tenías abiertos. Actualizá y volvé a intentar.')
  }
}

const results = new WeakMap<Organisation, Map<unknown, unknown>>()

/**
 * A request that comes again with its key gets the first one's result, also while that is still being made.
 * A refusal is not remembered, so the mended form may be sent with the same key. Without a key nothing is.
 */
export function runOnce<Result>(organisation: Organisation, requestKey: unknown, make: () => Result): Result {
  if (!requestKey) return make()
  const known = results.get(organisation) ?? new Map<unknown, unknown>()
  results.set(organisation, known)
  if (known.has(requestKey)) return known.get(requestKey) as Result
  const result = make()
  known.set(requestKey, result)
  if (result instanceof Promise) result.catch(() => known.delete(requestKey))
  return result
}
