import { withTimeout } from '#core/api/timing.ts'

const BATCH_MS = 100
/** A reading that takes longer is overtaken by the next batch. */
const MAX_WAIT_MS = 5000

type Timer = ReturnType<typeof setTimeout>

/**
 * Gathers keys for a moment and hands each over once. Later keys join the batch without postponing it. Those that come
 * while the last ones are being read wait for the end: a refresh begins a reading anew, and in a long burst of events
 * none would ever end.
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
    // A reading that fails is told of where its data is shown, and must not hold up the next one.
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
