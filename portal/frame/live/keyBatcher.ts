import { withTimeout } from '#core/api/timing.ts'

const BATCH_MS = 100
/** If a refetch takes longer, the next batch does not wait for it. */
const MAX_WAIT_MS = 5000

type Timer = ReturnType<typeof setTimeout>

/**
 * Collects keys for a moment and passes each of them to `flush` once. Later keys join the batch without delaying it.
 * Keys that arrive during a flush wait for its end: every refetch restarts a running one, and in a long burst of events
 * none would ever finish.
 */
export function createKeyBatcher<Key>(
  flush: (keys: Key[]) => unknown,
  schedule: (run: () => void) => Timer = (run) => setTimeout(run, BATCH_MS),
  cancel: (timer: Timer) => void = (timer) => clearTimeout(timer),
) {
  const pending = new Set<Key>()
  let timer: Timer | undefined
  let closed = false

  async function flushPending() {
    const keys = [...pending]
    pending.clear()
    // The error is shown where the data is shown. It must not stop the next batch.
    await withTimeout(async () => flush(keys), null, MAX_WAIT_MS).catch(() => {})
    timer = pending.size ? schedule(flushPending) : undefined
  }

  return {
    add(keys: readonly Key[]) {
      if (closed) return
      for (const key of keys) pending.add(key)
      if (pending.size) timer ??= schedule(flushPending)
    },
    close() {
      closed = true
      if (timer !== undefined) cancel(timer)
      pending.clear()
    },
  }
}
