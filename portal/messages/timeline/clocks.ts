import { useEffect, useState } from 'react'

const STALL_SECONDS = 120

/** Whole seconds since the component came, or since `key` last changed; read off the clock, as timers get throttled. */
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

/** For how long the progress has stood still, once that is worth telling; otherwise 0. */
export function useStallSeconds(progress: string, live: boolean): number {
  const seconds = useSecondsSince(progress, 5000, live)
  return live && seconds >= STALL_SECONDS ? seconds : 0
}
