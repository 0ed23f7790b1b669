import { useEffect, useState } from 'react'

const STALL_SECONDS = 120

/**
 * Returns the whole seconds since the component was mounted, or since `key` last changed. Uses the clock, because
 * browsers slow down timers.
 */
function useSecondsSince(key: string, everyMs: number, running: boolean): number {
  const [seconds, setSeconds] = useState(0)
  // A new key starts the count again.
  useEffect(() => {
    if (!running) return
    const start = Date.now()
    const timer = setInterval(() => setSeconds(Math.round((Date.now() - start) / 1000)), everyMs)
    return () => {
      clearInterval(timer)
      setSeconds(0)
    }
  }, [key, everyMs, running])
  return seconds
}

export const useElapsedSeconds = () => useSecondsSince('', 1000, true)

/** Returns for how many seconds there has been no progress, or 0 while that is too short to be shown. */
export function useStallSeconds(progress: string, live: boolean): number {
  const seconds = useSecondsSince(progress, 5000, live)
  return live && seconds >= STALL_SECONDS ? seconds : 0
}
