const BATCH_MS = 100

type Timer = ReturnType<typeof setTimeout>

/** Gathers keys for a moment and hands each over once. Later keys join the batch without postponing it. */
export function createKeyBatcher<Key>(
  flush: (keys: Key[]) => void,
  schedule: (run: () => void) => Timer = (run) => setTimeout(run, BATCH_MS),
  cancel: (timer: Timer) => void = (timer) => clearTimeout(timer),
) {
  const pending = new Set<Key>()
  let timer: Timer | undefined
  let closed = false

  function handOver() {
    const keys = [...pending]
    timer = undefined
    pending.clear()
    if (keys.length) flush(keys)
  }

  return {
    add(keys: readonly Key[]) {
      if (closed) return
      for (const key of keys) pending.add(key)
      if (pending.size) timer ??= schedule(handOver)
    },
    close() {
      closed = true
      if (timer !== undefined) cancel(timer)
      pending.clear()
    },
  }
}
