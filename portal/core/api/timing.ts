/*
 * Gives callers a delay that an abort can end early and a time limit for tasks that accept a
 * signal, and leaves no timer running once either promise has settled.
 */
import { commonErrorText } from './errors.ts'

export function abortableDelay(ms: number, signal?: AbortSignal | null): Promise<void> {
  return new Promise((resolve, reject) => {
    // A throw inside the executor becomes a rejection, so a signal that is already aborted rejects
    // before a timer exists.
    signal?.throwIfAborted()
    const timer = setTimeout(() => {
      // Without this, a long-lived signal would collect one listener for each finished delay.
      signal?.removeEventListener('abort', abort)
      resolve()
    }, ms)
    function abort() {
      clearTimeout(timer)
      reject(signal?.reason)
    }
    signal?.addEventListener('abort', abort, { once: true })
  })
}

/** Runs a task with a time limit. Rejects at the limit even if `run` ignores its signal. */
export function withTimeout<T>(
  run: (signal: AbortSignal) => Promise<T>,
  signal?: AbortSignal | null,
  limitMs = 30_000,
): Promise<T> {
  const limit = new AbortController()
  let timer: ReturnType<typeof setTimeout>
  return new Promise<T>((resolve, reject) => {
    timer = setTimeout(() => {
      reject(new Error(commonErrorText('c.demora')))
      limit.abort()
    }, limitMs)
    // The caller's abort only reaches `run` through its signal and does not settle this promise by
    // itself, unlike the limit.
    run(signal ? AbortSignal.any([signal, limit.signal]) : limit.signal).then(resolve, reject)
  }).finally(() => clearTimeout(timer))
}
