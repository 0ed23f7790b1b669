/**
 * The longest time to wait for a lock. After that, the caller continues without the lock: the tab that holds it may be
 * suspended, or wait for a request that hangs.
 */
const MAX_WAIT_MS = 20_000

type Options = { signal?: AbortSignal; mode?: LockMode }

/**
 * Acquires a lock that all tabs of the portal share, and returns the function that releases it. Several tabs can hold a
 * lock with the mode `shared` at the same time. If the browser has no Web Locks (pages without HTTPS) or denies them
 * (blocked site data), it continues without a lock.
 */
export function acquireLock(name: string, { signal, mode }: Options = {}): Promise<() => void> {
  const { promise, resolve, reject } = Promise.withResolvers<() => void>()
  const continueWithoutLock = () => (signal?.aborted ? reject(signal.reason) : resolve(() => {}))
  const holdLock = () => new Promise<void>((release) => resolve(release))
  const waitSignal = AbortSignal.any([AbortSignal.timeout(MAX_WAIT_MS), ...(signal ? [signal] : [])])
  if (navigator.locks)
    navigator.locks.request(`brivok:${name}`, { mode, signal: waitSignal }, holdLock).catch(continueWithoutLock)
  else continueWithoutLock()
  return promise
}
