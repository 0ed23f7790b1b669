import { withTimeout } from '#core/api/timing.ts'

const BATCH_MS = 100
/** The next batch starts after this time, even if the previous refetch has not finished. */
const MAX_WAIT_MS = 5000

type Timer = ReturnType<typeof setTimeout>

/**
 * Collects keys for a moment and passes each key to `flush` once. Keys that arrive during a flush wait for the next
 * one. Otherwise a long burst of events would restart the same refetch again and again.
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
    // Ignore the error, so that it does not stop the next batch. The screen that shows the data reports it.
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
