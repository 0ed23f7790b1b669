import { hasStatus, isOutage, mayBeDone } from '#core/api/errors.ts'
import { withTimeout } from '#core/api/timing.ts'

/** The person waits meanwhile, and a server that is gone would be asked for half a minute. */
const LONGEST_LOOK_MS = 5000

/**
 * A write whose answer never came may have been done, and must not be offered again. `look` reads what the server
 * holds now and answers with what the write would have, or for one without an answer whether it was done.
 */
export async function orDoneAnyway<Result>(
  write: Promise<Result>,
  look: () => Promise<Result | undefined>,
): Promise<Result> {
  try {
    return await write
  } catch (error) {
    // A deletion is repeated by itself after a lost answer, and then finds nothing to delete.
    if (!isOutage(error) && !hasStatus(error, 404)) throw error
    const found = await withTimeout(look, null, LONGEST_LOOK_MS)
      .then((done) => ({ done }))
      .catch(() => undefined)
    if (found?.done) return found.done
    if (found && mayBeDone(error)) error.doubt = undefined
    throw error
  }
}
