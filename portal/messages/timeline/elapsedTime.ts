import { useEffect, useState } from 'react'

const STALL_SECONDS = 120

/**
 * Returns the seconds since the component was mounted or `key` last changed. Reads the clock instead of counting,
 * because browsers slow down timers.
 */
function useSecondsSinceChange(key: string, everyMs: number, running: boolean): number {
  const [seconds, setSeconds] = useState(0)
  // When the key changes, start again from 0.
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

export const useElapsedSeconds = () => useSecondsSinceChange('', 1000, true)

/** Returns the number of seconds without any progress, or 0 if it is less than `STALL_SECONDS`. */
export function useStallSeconds(progress: string, live: boolean): number {
  const seconds = useSecondsSinceChange(progress, 5000, live)
  return live && seconds >= STALL_SECONDS ? seconds : 0
}
